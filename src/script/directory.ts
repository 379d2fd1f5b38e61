import { files } from '@/shell/files'
import { asText } from './loose'
import type { ContactRecord } from './rows/staff'

let parsed = { text: '', people: [] as ContactRecord[] }

/** All staff of the user's hospital, as kept since the sign-in; nobody when the file is missing or unreadable. */
export function directory(): readonly ContactRecord[] {
  const text = files.readText('Contacts.txt')
  if (text !== parsed.text) parsed = { text, people: read(text) }
  return parsed.people
}

function read(text: string): ContactRecord[] {
  try {
    return JSON.parse(text).filter(Boolean)
  } catch {
    return []
  }
}

export const hasNameOrPinyin = ({ XingMing, PinYinMa }: ContactRecord, text: string) =>
  asText(XingMing).includes(text) || asText(PinYinMa).includes(text.toUpperCase())

export const hasNameOrNumber = ({ XingMing, ZhiGongGH }: ContactRecord, text: string) =>
  asText(XingMing).includes(text) || asText(ZhiGongGH).includes(text)

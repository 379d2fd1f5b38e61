import { files } from '@/shell/files'
import { readJsonList } from './json'
import { asText, is, type Loose } from './loose'
import type { ContactRecord } from './rows/staff'

let parsed = { text: '', people: [] as ContactRecord[] }

/** All staff of the user's hospital, from a file stored after the sign-in; [] if it is missing or unreadable. */
export function directory(): readonly ContactRecord[] {
  const text = files.readText('Contacts.txt')
  if (text !== parsed.text) parsed = { text, people: readJsonList(text) }
  return parsed.people
}

export const hasNameOrPinyin = ({ XingMing, PinYinMa }: ContactRecord, text: string) =>
  asText(XingMing).includes(text) || asText(PinYinMa).includes(text.toUpperCase())

export const hasNameOrNumber = ({ XingMing, ZhiGongGH }: ContactRecord, text: string) =>
  asText(XingMing).includes(text) || asText(ZhiGongGH).includes(text)

/** A person's name, with the staff number if a colleague has the same name. */
export function distinctName(id: Loose, name: Loose): string {
  const namesakes = directory().filter(({ XingMing }) => is(XingMing, name))
  const number = namesakes.find(({ ZhiGongID }) => is(ZhiGongID, id))?.ZhiGongGH
  return namesakes.length > 1 && number ? `${asText(name)}(${asText(number)})` : asText(name)
}

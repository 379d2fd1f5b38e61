import { files } from '@/shell/files'
import { readJsonList } from './json'
import { asText, equals, type ServiceValue } from './serviceValue'
import type { ContactRecord } from './rows/staff'

let parsedDirectory = { text: '', people: [] as ContactRecord[] }

/** All staff of the user's hospital, from a file stored after the sign-in; [] if it is missing or unreadable. */
export function staffDirectory(): readonly ContactRecord[] {
  const text = files.readText('Contacts.txt')
  if (text !== parsedDirectory.text) parsedDirectory = { text, people: readJsonList(text) }
  return parsedDirectory.people
}

export const matchesNameOrPinyin = ({ XingMing, PinYinMa }: ContactRecord, searchText: string) =>
  asText(XingMing).includes(searchText) || asText(PinYinMa).includes(searchText.toUpperCase())

export const matchesNameOrNumber = ({ XingMing, ZhiGongGH }: ContactRecord, searchText: string) =>
  asText(XingMing).includes(searchText) || asText(ZhiGongGH).includes(searchText)

/** A person's name, with the staff number if a colleague has the same name. */
export function distinctName(staffId: ServiceValue, name: ServiceValue): string {
  const namesakes = staffDirectory().filter(({ XingMing }) => equals(XingMing, name))
  const staffNumber = namesakes.find(({ ZhiGongID }) => equals(ZhiGongID, staffId))?.ZhiGongGH
  return namesakes.length > 1 && staffNumber ? `${asText(name)}(${asText(staffNumber)})` : asText(name)
}

import type { RegistryPatient } from '../../../src/script/rows/registry'
import { pinyinInitials } from '../../pinyin'
import type { Person } from './patients'

export const toPersonRow = (person: Person & { id: string }): RegistryPatient => ({
  HuanZheID: person.id,
  XingMing: person.name,
  XingBie: person.sex,
  NianLing: person.age,
  ShouJiHao: person.phone,
  ShenFenZH: person.identity,
  JiuZhenKH: person.cardNumber,
  JiaTingDZ: person.address,
  LianXiRen: person.contactName || null,
  GuanXi: person.relation || null,
  BiaoQian: person.tagIds.join('||') || null
})

/** Sorts by the pinyin of the name, and adds its first letter. */
export const sortByPinyin = <Row extends RegistryPatient>(rows: Row[]): Row[] =>
  rows
    .map(row => ({ row, initials: pinyinInitials(String(row.XingMing)) }))
    .sort((a, b) => a.initials.localeCompare(b.initials))
    .map(({ row, initials }) => ({ ...row, PinYinMa: initials[0] ?? '#' }))

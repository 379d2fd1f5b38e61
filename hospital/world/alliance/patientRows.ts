import type { RegistryPatient } from '../../../src/script/rows/registry'
import { pinyinInitials } from '../../pinyin'
import type { Person } from './patients'

export const personRow = (person: Person & { id: string }): RegistryPatient => ({
  HuanZheID: person.id,
  XingMing: person.name,
  XingBie: person.sex,
  NianLing: person.age,
  ShouJiHao: person.phone,
  ShenFenZH: person.identity,
  JiuZhenKH: person.card,
  JiaTingDZ: person.address,
  LianXiRen: person.contact || null,
  GuanXi: person.relation || null,
  BiaoQian: person.tags.join('||') || null
})

/** Sorts by the pinyin of the name, and adds its first letter. */
export const byLetter = <Row extends RegistryPatient>(rows: Row[]): Row[] =>
  rows
    .map(row => ({ row, code: pinyinInitials(String(row.XingMing)) }))
    .sort((a, b) => a.code.localeCompare(b.code))
    .map(({ row, code }) => ({ ...row, PinYinMa: code[0] ?? '#' }))

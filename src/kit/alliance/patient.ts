import { asText, type Loose } from '@/script/loose'
import { plusXing } from '@/script/mask'
import type { ListedPatient } from '@/script/rows/registry'
import { keepChoices, keptChoices } from './choices'

/** The keys that say whom a booking or an order is for, and the row's field that each takes. */
const fields = {
  患者ID: 'HuanZheID',
  患者姓名: 'XingMing',
  患者年龄: 'NianLing',
  患者性别: 'XingBie',
  患者手机号: 'ShouJiHao',
  患者身份证号: 'ShenFenZH',
  患者就诊卡号: 'JiuZhenKH'
} as const

export type AlliancePatient = Record<keyof typeof fields, string>

/** Chooses the patient; `more` is `{ 住院标志 }` for those who know it. */
export function setAlliancePatient(row: Partial<ListedPatient>, more: { 住院标志?: Loose } = {}): void {
  const values = Object.entries(fields).map(([key, field]) => [key, row[field]])
  keepChoices({ ...Object.fromEntries(values), ...more })
}

export const alliancePatient = () => keptChoices(Object.keys(fields) as (keyof AlliancePatient)[])

/** "45" and "45岁" read the same; a baby's "8月" stays. */
export const ageText = (age: Loose) => asText(age).replace(/\d$/, '$&岁')

/** An identity number with its first and last four characters. */
export const maskedIdentity = (identity: Loose) =>
  asText(identity).length > 8 ? plusXing(asText(identity), 4, 4) : asText(identity)

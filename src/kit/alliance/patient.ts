import { reactive } from 'vue'
import { asText, type Loose } from '@/script/loose'
import { plusXing } from '@/script/mask'
import type { ListedPatient } from '@/script/rows/registry'
import { send } from '@/shell/events'
import { usePage } from '@/shell/page'
import { correctChoices, keepChoices, keptChoices } from '../windows/choices'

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

const valuesOf = (row: Partial<ListedPatient>) =>
  Object.fromEntries(Object.entries(fields).map(([key, field]) => [key, row[field]]))

/** Chooses the patient; `more` is `{ 住院标志 }` for those who know it. */
export const setAlliancePatient = (row: Partial<ListedPatient>, more: { 住院标志?: Loose } = {}) =>
  keepChoices({ ...valuesOf(row), ...more })

export const alliancePatient = () => keptChoices(Object.keys(fields) as (keyof AlliancePatient)[])

/** The same for pages that stay open while the patient's record is changed. */
export function useAlliancePatient(): AlliancePatient {
  const patient = reactive(alliancePatient())
  usePage().on<AlliancePatient>('correctAlliancePatient', changed => {
    if (changed.患者ID === patient.患者ID) Object.assign(patient, changed)
  })
  return patient
}

/** The patient's record has been changed: all that they have been chosen for goes on with what it says now. */
export function correctAlliancePatient(row: ListedPatient): void {
  const changed = valuesOf(row)
  correctChoices('患者ID', changed)
  send('correctAlliancePatient', changed)
}

/** "45" and "45岁" read the same; a baby's "8月" stays. */
export const ageText = (age: Loose) => asText(age).replace(/\d$/, '$&岁')

/** An identity number with its first and last four characters. */
export const maskedIdentity = (identity: Loose) =>
  asText(identity).length > 8 ? plusXing(asText(identity), 4, 4) : asText(identity)

import { reactive } from 'vue'
import { asText, type Loose } from '@/script/loose'
import { plusXing } from '@/script/mask'
import type { RegistryPatient } from '@/script/rows/registry'
import { send } from '@/shell/events'
import { usePage } from '@/shell/page'
import { correctChoices, keepChoices, keptChoices } from '../windows/choices'

/** The keys that say which patient a booking or an order is for, and the row's field for each. */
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

const valuesOf = (row: Partial<RegistryPatient>) =>
  Object.fromEntries(Object.entries(fields).map(([key, field]) => [key, row[field]])) as Record<
    keyof typeof fields,
    Loose
  >

/** Chooses the patient; `more` adds `{ 住院标志 }` where it is known. */
export const setAlliancePatient = (row: Partial<RegistryPatient>, more: { 住院标志?: Loose } = {}) =>
  keepChoices({ ...valuesOf(row), ...more })

export const alliancePatient = () => keptChoices(Object.keys(fields) as (keyof AlliancePatient)[])

/** The chosen patient, for a page that may stay open while their record is changed. */
export function useAlliancePatient(): AlliancePatient {
  const patient = reactive(alliancePatient())
  usePage().on('correctAlliancePatient', changed => {
    if (changed.患者ID === patient.患者ID) Object.assign(patient, changed)
  })
  return patient
}

/** To be called when a patient's data have been changed, so that a booking or order in progress uses the new ones. */
export function correctAlliancePatient(row: RegistryPatient): void {
  const changed = valuesOf(row)
  correctChoices('患者ID', changed)
  send('correctAlliancePatient', changed)
}

/** Adds the missing unit to "45"; "45岁" and a baby's "8月" stay. */
export const ageText = (age: Loose) => asText(age).replace(/\d$/, '$&岁')

/** An identity number that shows only its first and last four characters. */
export const maskedIdentity = (identity: Loose) =>
  asText(identity).length > 8 ? plusXing(asText(identity), 4, 4) : asText(identity)

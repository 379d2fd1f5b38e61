import { reactive } from 'vue'
import { asText, type ServiceValue } from '@/script/serviceValue'
import { plusXing } from '@/script/mask'
import type { RegistryPatient } from '@/script/rows/registry'
import { sendEvent } from '@/shell/events'
import { usePage } from '@/shell/page'
import { updateChoices, storeChoices, storedChoices } from '../windows/choices'

/** The keys that say which patient a booking or an order is for, and the row's field for each. */
const rowFieldByKey = {
  患者ID: 'HuanZheID',
  患者姓名: 'XingMing',
  患者年龄: 'NianLing',
  患者性别: 'XingBie',
  患者手机号: 'ShouJiHao',
  患者身份证号: 'ShenFenZH',
  患者就诊卡号: 'JiuZhenKH'
} as const

export type AlliancePatient = Record<keyof typeof rowFieldByKey, string>

const patientChoicesOf = (row: Partial<RegistryPatient>) =>
  Object.fromEntries(Object.entries(rowFieldByKey).map(([key, field]) => [key, row[field]])) as Record<
    keyof typeof rowFieldByKey,
    ServiceValue
  >

/** Chooses the patient; `extraChoices` adds `{ 住院标志 }` where it is known. */
export const setAlliancePatient = (
  row: Partial<RegistryPatient>,
  extraChoices: { 住院标志?: ServiceValue } = {}
) => storeChoices({ ...patientChoicesOf(row), ...extraChoices })

export const alliancePatient = () => storedChoices(Object.keys(rowFieldByKey) as (keyof AlliancePatient)[])

/** The chosen patient, for a page that may stay open while their record is changed. */
export function useAlliancePatient(): AlliancePatient {
  const patient = reactive(alliancePatient())
  usePage().on('correctAlliancePatient', changedPatient => {
    if (changedPatient.患者ID === patient.患者ID) Object.assign(patient, changedPatient)
  })
  return patient
}

/** To be called when a patient's data have been changed, so that a booking or order in progress uses the new ones. */
export function correctAlliancePatient(row: RegistryPatient): void {
  const changedPatient = patientChoicesOf(row)
  updateChoices('患者ID', changedPatient)
  sendEvent('correctAlliancePatient', changedPatient)
}

/** Adds the missing unit to "45"; "45岁" and a baby's "8月" stay. */
export const ageText = (age: ServiceValue) => asText(age).replace(/\d$/, '$&岁')

/** An identity number that shows only its first and last four characters. */
export const maskedIdentityNumber = (identity: ServiceValue) =>
  asText(identity).length > 8 ? plusXing(asText(identity), 4, 4) : asText(identity)

import { reactive } from 'vue'
import { IdCard } from '@/script/identity'
import { asText, type ServiceValue } from '@/script/serviceValue'
import { plusXing } from '@/script/mask'
import type { RegistryPatient } from '@/script/rows/registry'
import { sendEvent } from '@/shell/events'
import { usePage } from '@/shell/page'
import { isBabyAge } from '../record/newborn'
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

function patientChoicesOf(row: Partial<RegistryPatient>) {
  const patient = withPresentAge(row)
  return Object.fromEntries(
    Object.entries(rowFieldByKey).map(([key, field]) => [key, patient[field]])
  ) as Record<keyof typeof rowFieldByKey, ServiceValue>
}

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

/** The years in "45", "2岁3月", "13月" or "8天". */
function yearsIn(age: string) {
  const firstNumber = parseInt(age)
  if (!isBabyAge(age)) return firstNumber
  return age.includes('月') ? Math.floor(firstNumber / 12) : 0
}

/**
 * Replaces an age that was entered one to eleven years ago by that of the identity number. If the difference is greater,
 * see `hasParentsNumber`.
 */
export function withPresentAge<Row extends Pick<Partial<RegistryPatient>, 'NianLing' | 'ShenFenZH'>>(
  row: Row
): Row {
  const enteredAge = asText(row.NianLing)
  const presentYears = Number(IdCard(row.ShenFenZH, 3))
  const yearsSinceEntry = presentYears - yearsIn(enteredAge)
  if (!(yearsSinceEntry >= 1 && yearsSinceEntry <= 11)) return row
  return { ...row, NianLing: /\d$/.test(enteredAge) ? `${presentYears}` : `${presentYears}岁` }
}

/** Whether a child's identity number seems to be a parent's, with which newborns may be registered. */
export const hasParentsNumber = ({
  患者年龄,
  患者身份证号
}: Pick<AlliancePatient, '患者年龄' | '患者身份证号'>) =>
  yearsIn(患者年龄) < 18 && Number(IdCard(患者身份证号, 3)) - yearsIn(患者年龄) > 11

/** Adds the missing unit to "45"; "45岁" and a baby's "8月" stay. */
export const ageText = (age: ServiceValue) => asText(age).replace(/\d$/, '$&岁')

/** An identity number that shows only its first and last four characters. */
export const maskedIdentityNumber = (identity: ServiceValue) =>
  asText(identity).length > 8 ? plusXing(asText(identity), 4, 4) : asText(identity)

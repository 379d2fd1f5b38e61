import { addDays } from '../../dates'
import { memoizePair, memoize } from '../../memoize'
import { personOf } from '../alliance/patients'
import type { IllnessName } from '../illness'
import { createPatient, type Patient, type PatientCase } from '../patient'
import type { Institution } from '../institution'
import { outpatientsOf, type Outpatient } from './outpatients'

/** The illness whose lab results and exams an outpatient gets, by diagnosis. */
const illnessByDiagnosis: Record<string, IllnessName> = {
  高血压: '高血压病',
  '2型糖尿病': '2型糖尿病',
  高脂血症: '高脂血症'
}

const clinicPlacementOf = (institution: Institution) => ({
  institution,
  department: institution.inpatients[0].department,
  bed: ''
})

/**
 * An outpatient's reports are those of an invented stay of two days, at the last visit or else three days before
 * `worldStart`. With a chronic illness, there are earlier check-ups too.
 */
const regularVisitAsStayOf = memoizePair((institution: Institution, outpatient: Outpatient): Patient => {
  const { id, name, sex, age, identity, outpatientCase, earlierVisit } = outpatient
  const illness = illnessByDiagnosis[outpatientCase.diagnosis]
  const daysSinceVisit = earlierVisit
    ? Math.round((+institution.worldStart - +earlierVisit.date) / 86_400_000)
    : 3
  const patientCase = {
    illness: illness ?? '高血压病',
    sex,
    age: parseInt(age),
    admittedDaysAgo: daysSinceVisit
  }
  const stay = createPatient(`M${id}`, patientCase, clinicPlacementOf(institution))
  const problems = illness ? stay.problems : []
  return { ...stay, name, age, identity, problems, dischargedAt: addDays(stay.admittedAt, 2) }
})

/** An outpatient who came yesterday with chest pain, and whose first results were critical. */
export const urgentOutpatientOf = memoize((institution: Institution) => {
  const { id, name, sex, age, identity, cardNumber } = outpatientsOf(institution)[33]
  const patientCase: PatientCase = {
    illness: '急性ST段抬高型心肌梗死',
    sex,
    age: parseInt(age),
    admittedDaysAgo: 1
  }
  const stay = createPatient(`M${id}`, patientCase, clinicPlacementOf(institution))
  const patient: Patient = { ...stay, name, age, identity, dischargedAt: addDays(stay.admittedAt, 0.2) }
  return { patient, cardNumber }
})

function visitAsStayOf(outpatient: Outpatient, institution: Institution) {
  const urgentOutpatient = urgentOutpatientOf(institution)
  return outpatient.cardNumber === urgentOutpatient.cardNumber
    ? urgentOutpatient.patient
    : regularVisitAsStayOf(institution, outpatient)
}

/** Finds an outpatient by the patient id in their reports. */
export function findVisitAsStay(id: string, institution: Institution): Patient | undefined {
  const outpatient = outpatientsOf(institution).find(item => `M${item.id}` === id)
  return outpatient && visitAsStayOf(outpatient, institution)
}

/** An inpatient's card finds only the reports from before the stay. No number at all finds somebody. */
export function findPatientByCard(institution: Institution, cardNumber: string): Patient | undefined {
  const outpatient = outpatientsOf(institution).find(item => !cardNumber || item.cardNumber === cardNumber)
  if (outpatient) return visitAsStayOf(outpatient, institution)
  const inpatient = institution.inpatients.find(item => personOf(item).cardNumber === cardNumber)
  return inpatient && { ...inpatient, dischargedAt: inpatient.admittedAt }
}

/**
 * The patient whose reports are requested: an inpatient, or for `ZhuYuanBZ` "0" an outpatient. A visit without a card
 * has no reports. A request that names nobody finds somebody.
 */
export function findRequestedPatient(
  institution: Institution,
  { BingRenID, ZhuYuanBZ, JiuZhenID, JiuZhenKH }: Record<string, string>
) {
  if (ZhuYuanBZ === '0') return findPatientByCard(institution, JiuZhenKH || JiuZhenID)
  return BingRenID ? institution.findPatient(BingRenID) : institution.inpatients[0]
}

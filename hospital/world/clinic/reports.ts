import { addDays } from '../../dates'
import { oncePerPair, oncePer } from '../../oncePer'
import { personOf } from '../alliance/patients'
import type { IllnessName } from '../illness'
import { admit, type Inpatient, type Story } from '../inpatient'
import type { Institution } from '../institution'
import { outpatientsOf, type Outpatient } from './outpatients'

/** The illness whose lab results and exams an outpatient gets, by diagnosis. */
const illnesses: Record<string, IllnessName> = {
  高血压: '高血压病',
  '2型糖尿病': '2型糖尿病',
  高脂血症: '高脂血症'
}

const clinicOf = (institution: Institution) => ({
  institution,
  department: institution.inpatients[0].department,
  bed: ''
})

/**
 * An outpatient's reports are those of an invented stay of two days, at the last visit or else three days before
 * `began`. With a chronic illness, there are earlier check-ups too.
 */
const checkUps = oncePerPair((institution: Institution, file: Outpatient): Inpatient => {
  const { id, name, sex, age, identity, complaint, earlierVisit } = file
  const illness = illnesses[complaint.diagnosis]
  const days = earlierVisit ? Math.round((+institution.began - +earlierVisit.date) / 86_400_000) : 3
  const story = { illness: illness ?? '高血压病', sex, age: parseInt(age), days }
  const stay = admit(`M${id}`, story, clinicOf(institution))
  const problems = illness ? stay.problems : []
  return { ...stay, name, age, identity, problems, discharged: addDays(stay.admitted, 2) }
})

/** An outpatient who came yesterday with chest pain, and whose first results were critical. */
export const urgentCheckUp = oncePer((institution: Institution) => {
  const { id, name, sex, age, identity, card } = outpatientsOf(institution)[33]
  const story: Story = { illness: '急性ST段抬高型心肌梗死', sex, age: parseInt(age), days: 1 }
  const stay = admit(`M${id}`, story, clinicOf(institution))
  const patient: Inpatient = { ...stay, name, age, identity, discharged: addDays(stay.admitted, 0.2) }
  return { patient, card }
})

function checkUpOf(file: Outpatient, institution: Institution) {
  const urgent = urgentCheckUp(institution)
  return file.card === urgent.card ? urgent.patient : checkUps(institution, file)
}

/** Finds an outpatient by the patient id in their reports. */
export function checkUp(id: string, institution: Institution): Inpatient | undefined {
  const file = outpatientsOf(institution).find(one => `M${one.id}` === id)
  return file && checkUpOf(file, institution)
}

/** An inpatient's card finds only the reports from before the stay. */
export function patientOfCard(institution: Institution, card: string): Inpatient | undefined {
  const file = outpatientsOf(institution).find(one => one.card === card)
  if (file) return checkUpOf(file, institution)
  const inpatient = institution.inpatients.find(one => personOf(one).card === card)
  return inpatient && { ...inpatient, discharged: inpatient.admitted }
}

/** The patient whose reports are requested: an inpatient, or for `ZhuYuanBZ` "0" an outpatient. */
export const requestedPatient = (
  institution: Institution,
  { BingRenID, ZhuYuanBZ, JiuZhenKH }: Record<string, string>
) => (ZhuYuanBZ === '0' ? patientOfCard(institution, JiuZhenKH) : institution.inpatient(BingRenID))

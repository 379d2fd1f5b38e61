import type {
  ScaleResult,
  ScaleRow,
  TreatmentResult,
  TreatmentRow
} from '../../../src/script/rows/treatments'
import { addDays, atHour, serverDate } from '../../dates'
import { Random } from '../../random'
import { defineActions, type Context } from '../../service'
import type { Patient } from '../../world/patient'
import { inventName } from '../../world/people'
import {
  dailyLivingAssessments,
  assessmentOfIllness,
  therapyOfIllness,
  usualTherapy
} from '../../world/record/data/therapies'
import { entryIdOf, findRecordEntry, selectRecordedEntries } from '../../world/record/stay'

/** Treatments on every second day of the first four weeks. */
function treatmentsOf(patient: Patient) {
  const therapy =
    therapyOfIllness[patient.problems[0].illness] ?? (patient.isNewborn ? undefined : usualTherapy)
  if (!therapy) return []
  return Array.from({ length: 14 }, (_, index) => ({
    id: entryIdOf(patient, index + 1),
    time: atHour(addDays(patient.admittedAt, 1 + index * 2), 9, 30),
    name: therapy[0],
    result: therapy[1]
  }))
}

function assessmentScalesOf(patient: Patient) {
  const assessmentScales = patient.isNewborn
    ? []
    : [dailyLivingAssessments[patient.careLevel], assessmentOfIllness[patient.problems[0].illness]]
  return assessmentScales
    .filter(scale => !!scale)
    .map(([name, result, guidance], index) => ({
      id: entryIdOf(patient, index + 1),
      time: addDays(patient.admittedAt, 0.03 + index),
      name,
      result,
      guidance
    }))
}

function findRecordedEntries<Entry extends { time: Date }>(
  stayId: string,
  entriesOf: (patient: Patient) => Entry[],
  context: Context
) {
  const patient = context.institution.findPatient(stayId)
  return patient ? selectRecordedEntries(entriesOf(patient), patient, context.now) : []
}

export default defineActions({
  'API_BingRenYW.svc': {
    GetZhiLiaoJG: ({ BingRenID }, context): TreatmentRow[] =>
      findRecordedEntries(BingRenID, treatmentsOf, context).map(treatment => ({
        zxjlid: treatment.id,
        bgrq: serverDate(treatment.time),
        xmmc: treatment.name
      })),

    GetZhiLiaoJGXQ({ ID }, { institution }): TreatmentResult {
      const treatment = findRecordEntry(institution, ID, treatmentsOf)
      if (!treatment) return {}
      const zlysxm = inventName(
        new Random(`therapist ${institution.id} ${treatment.name}`),
        '女',
        new Date(1992, 0)
      )
      return { zxjlid: ID, bgrq: serverDate(treatment.time), zlysxm, zljg: treatment.result }
    },

    GetLiangBiaoJG: ({ BingRenID }, context): ScaleRow[] =>
      findRecordedEntries(BingRenID, assessmentScalesOf, context).map(scale => ({
        XH: scale.id,
        wanchengsj: serverDate(scale.time),
        liangbiaomc: scale.name
      })),

    GetLiangBiaoJGXQ({ ID }, { institution }): ScaleResult {
      const scale = findRecordEntry(institution, ID, assessmentScalesOf)
      return scale
        ? { wanchengsj: serverDate(scale.time), ceyanjg: scale.result, zhidaoyj: scale.guidance }
        : {}
    }
  }
})

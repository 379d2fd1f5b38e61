import type {
  ScaleResult,
  ScaleRow,
  TreatmentResult,
  TreatmentRow
} from '../../../src/script/rows/treatments'
import { addDays, atHour, serverDate } from '../../dates'
import { Random } from '../../random'
import { defineActions, type Context } from '../../service'
import type { Inpatient } from '../../world/inpatient'
import { personName } from '../../world/people'
import {
  dailyLiving,
  scaleOfIllness,
  therapyOfIllness,
  usualTherapy
} from '../../world/record/data/therapies'
import { entryId, findEntry, recorded } from '../../world/record/stay'

/** Treatments on every second day of the first four weeks. */
function treatmentsOf(patient: Inpatient) {
  const therapy =
    therapyOfIllness[patient.problems[0].illness] ?? (patient.isNewborn ? undefined : usualTherapy)
  if (!therapy) return []
  return Array.from({ length: 14 }, (_, index) => ({
    id: entryId(patient, index + 1),
    time: atHour(addDays(patient.admitted, 1 + index * 2), 9, 30),
    name: therapy[0],
    result: therapy[1]
  }))
}

function scalesOf(patient: Inpatient) {
  const scales = patient.isNewborn
    ? []
    : [dailyLiving[patient.care], scaleOfIllness[patient.problems[0].illness]]
  return scales
    .filter(scale => !!scale)
    .map(([name, result, guidance], index) => ({
      id: entryId(patient, index + 1),
      time: addDays(patient.admitted, 0.03 + index),
      name,
      result,
      guidance
    }))
}

function listed<Entry extends { time: Date }>(
  id: string,
  entriesOf: (patient: Inpatient) => Entry[],
  context: Context
) {
  const patient = context.institution.inpatient(id)
  return patient ? recorded(entriesOf(patient), patient, context.now) : []
}

export default defineActions({
  'API_BingRenYW.svc': {
    GetZhiLiaoJG: ({ BingRenID }, context): TreatmentRow[] =>
      listed(BingRenID, treatmentsOf, context).map(one => ({
        zxjlid: one.id,
        bgrq: serverDate(one.time),
        xmmc: one.name
      })),

    GetZhiLiaoJGXQ({ ID }, { institution }): TreatmentResult {
      const one = findEntry(institution, ID, treatmentsOf)
      if (!one) return {}
      const zlysxm = personName(
        new Random(`therapist ${institution.id} ${one.name}`),
        '女',
        new Date(1992, 0)
      )
      return { zxjlid: ID, bgrq: serverDate(one.time), zlysxm, zljg: one.result }
    },

    GetLiangBiaoJG: ({ BingRenID }, context): ScaleRow[] =>
      listed(BingRenID, scalesOf, context).map(one => ({
        XH: one.id,
        wanchengsj: serverDate(one.time),
        liangbiaomc: one.name
      })),

    GetLiangBiaoJGXQ({ ID }, { institution }): ScaleResult {
      const one = findEntry(institution, ID, scalesOf)
      return one ? { wanchengsj: serverDate(one.time), ceyanjg: one.result, zhidaoyj: one.guidance } : {}
    }
  }
})

import type { AuthorisedPatient, Consultation } from '../../../src/script/rows/patientLists'
import { serverDate } from '../../dates'
import { Random } from '../../random'
import { defineActions, type Context } from '../../service'
import { consultationsOf, type WardConsultation } from '../../world/lists/consultations'
import { isWithin, personFields } from '../../world/lists/rows'

export default defineActions({
  'API_BingRenYW.svc': {
    /** Consultations that the departments have requested or are invited to. */
    GetHuiZhenBRList({ KaiShiSJ, JieShuSJ, HuiZhenKS }, context) {
      const ids: string[] = HuiZhenKS.split(',')
      return consultationsOf(context.institution)
        .filter(({ invited, patient }) => ids.includes(invited.id) || ids.includes(patient.department.id))
        .filter(({ requested }) => isWithin(requested, KaiShiSJ, JieShuSJ))
        .map(consultation => consultationRow(consultation, context))
    },

    /** Some patients' records are opened to the department that is consulted. */
    GetShouQuanBRList: ({ KaiShiSJ, JieShuSJ, BeiShouQKS }, { institution }): AuthorisedPatient[] =>
      consultationsOf(institution)
        .filter(({ invited }) => BeiShouQKS.split(',').includes(invited.id))
        .filter(({ requested }) => isWithin(requested, KaiShiSJ, JieShuSJ))
        .filter(({ patient }) => new Random(`authorised ${patient.empi}`).chance(0.4))
        .map(({ patient, invited, consultant, requested }) => ({
          ...personFields(patient),
          BingRenID: patient.id,
          RuYuanZD: patient.problems[0].illness,
          RuYuanSJ: serverDate(patient.admitted),
          ChuYuanSJ: patient.discharged ? serverDate(patient.discharged) : null,
          ShouQuanKSID: patient.department.id,
          ShouQuanKSMC: patient.department.name,
          ShouQuanYSXM: patient.doctor.name,
          ShouQuanSJ: serverDate(requested),
          BeiShouQKSMC: invited.name,
          BeiShouQYSXM: consultant.name
        }))
  }
})

function consultationRow(consultation: WardConsultation, { institution, now }: Context): Consultation {
  const { patient, invited, consultant, isUrgent, requested, completed } = consultation
  const isDone = completed <= now
  const minutes = Math.trunc(((isDone ? completed : now).getTime() - requested.getTime()) / 60_000)
  const row = {
    ...personFields(patient),
    BingRenID: patient.id,
    KeShiID: patient.department.id,
    KeShiMC: patient.department.name,
    JiZhenBZ: isUrgent ? '1' : '0',
    ShiFouCS: isDone && minutes > (isUrgent ? 10 : 48 * 60) ? 1 : 0,
    ChuYuanBZ: patient.discharged ? '1' : '0',
    ShenQingSJ: serverDate(requested),
    ShenQingKSMC: patient.department.name,
    ShenQingYSXM: patient.doctor.name,
    YaoQingKSMC: invited.name,
    YaoQingYSXM: consultant.name
  }
  const completion = isDone ? serverDate(completed) : null
  if (institution.id !== '0009') return { ...row, HuiZhenZT: isDone ? 5 : 1, HUIZHENWCSJ: completion }
  // Hospital 0009 never changes the state.
  return {
    ...row,
    HuiZhenZT: 1,
    HuiZhenSJ: completion,
    HuiZhenYSXM: isDone ? consultant.name : '',
    ShiJian: minutes < 60 ? `${minutes}分钟` : `${Math.trunc(minutes / 60)}小时`
  }
}

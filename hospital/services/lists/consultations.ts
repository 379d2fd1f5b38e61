import type { SharedPatient, ConsultationRow } from '../../../src/script/rows/patientLists'
import { serverDate } from '../../dates'
import { Random } from '../../random'
import { defineActions, type Context } from '../../service'
import { consultationsOf, type WardConsultation } from '../../world/lists/consultations'
import { isWithin, personFieldsOf } from '../../world/lists/rows'

export default defineActions({
  'API_BingRenYW.svc': {
    /** Consultations that the departments have requested or are invited to. */
    GetHuiZhenBRList({ KaiShiSJ, JieShuSJ, HuiZhenKS }, context) {
      const departmentIds: string[] = HuiZhenKS.split(',')
      return consultationsOf(context.institution)
        .filter(
          ({ invitedDepartment, patient }) =>
            departmentIds.includes(invitedDepartment.id) || departmentIds.includes(patient.department.id)
        )
        .filter(({ requestedAt }) => isWithin(requestedAt, KaiShiSJ, JieShuSJ))
        .map(consultation => toConsultationRow(consultation, context))
    },

    /** Some patients' records are opened to the department that is consulted. */
    GetShouQuanBRList: ({ KaiShiSJ, JieShuSJ, BeiShouQKS }, { institution }): SharedPatient[] =>
      consultationsOf(institution)
        .filter(({ invitedDepartment }) => BeiShouQKS.split(',').includes(invitedDepartment.id))
        .filter(({ requestedAt }) => isWithin(requestedAt, KaiShiSJ, JieShuSJ))
        .filter(({ patient }) => new Random(`authorised ${patient.empi}`).chance(0.4))
        .map(({ patient, invitedDepartment, consultant, requestedAt }) => ({
          ...personFieldsOf(patient),
          BingRenID: patient.id,
          RuYuanZD: patient.problems[0].illness,
          RuYuanSJ: serverDate(patient.admittedAt),
          ChuYuanSJ: patient.dischargedAt ? serverDate(patient.dischargedAt) : null,
          ShouQuanKSID: patient.department.id,
          ShouQuanKSMC: patient.department.name,
          ShouQuanYSXM: patient.doctor.name,
          ShouQuanSJ: serverDate(requestedAt),
          BeiShouQKSMC: invitedDepartment.name,
          BeiShouQYSXM: consultant.name
        }))
  }
})

function toConsultationRow(consultation: WardConsultation, { institution, now }: Context): ConsultationRow {
  const { patient, invitedDepartment, consultant, isUrgent, requestedAt, completedAt } = consultation
  const isDone = completedAt <= now
  const elapsedMinutes = Math.trunc(((isDone ? completedAt : now).getTime() - requestedAt.getTime()) / 60_000)
  const row = {
    ...personFieldsOf(patient),
    BingRenID: patient.id,
    KeShiID: patient.department.id,
    KeShiMC: patient.department.name,
    JiZhenBZ: isUrgent ? '1' : '0',
    ShiFouCS: isDone && elapsedMinutes > (isUrgent ? 10 : 48 * 60) ? 1 : 0,
    ChuYuanBZ: patient.dischargedAt ? '1' : '0',
    ShenQingSJ: serverDate(requestedAt),
    ShenQingKSMC: patient.department.name,
    ShenQingYSXM: patient.doctor.name,
    YaoQingKSMC: invitedDepartment.name,
    YaoQingYSXM: consultant.name
  }
  const completionTime = isDone ? serverDate(completedAt) : null
  if (institution.id !== '0009') return { ...row, HuiZhenZT: isDone ? 5 : 1, HUIZHENWCSJ: completionTime }
  // Hospital 0009 never changes the state.
  return {
    ...row,
    HuiZhenZT: 1,
    HuiZhenSJ: completionTime,
    HuiZhenYSXM: isDone ? consultant.name : '',
    ShiJian: elapsedMinutes < 60 ? `${elapsedMinutes}分钟` : `${Math.trunc(elapsedMinutes / 60)}小时`
  }
}

import type { AntibioticUse, DischargedPatient } from '../../../src/script/rows/patientLists'
import { addDays, dayText, serverDate } from '../../dates'
import { defineActions, type Context } from '../../service'
import { antibioticCourseOf } from '../../world/lists/antibiotics'
import { dischargedPatientsOf, type DischargedInpatient } from '../../world/lists/discharged'
import { isOnCampus, isWithin, personFieldsOf, recordFieldsOf } from '../../world/lists/rows'
import { patientFilterFor } from '../../world/lists/queryTypes'

export default defineActions({
  'API_BingRenYW.svc': {
    GetChuYuanBrList: (params, { institution, user, now }) =>
      dischargedPatientsOf(institution)
        .filter(patientFilterFor(params, user))
        .filter(({ dischargedAt }) => isWithin(dischargedAt, params.StartTime, params.EndTime))
        .filter(({ name, recordNumber }) => [name, recordNumber].some(text => text.includes(params.KeyWord)))
        .map(patient => ({ ...toDischargedRow(patient, now), ...diseaseFlagsOf(patient, now) })),

    GetChuYuanBRCX: ({ BingRenXM }, { institution, now }) =>
      dischargedPatientsOf(institution)
        .filter(({ name }) => name.includes(BingRenXM))
        .map(patient => toDischargedRow(patient, now)),

    GetKangShengSSJ: (params, context): AntibioticUse[] =>
      antibioticCoursesOf(findDepartmentDischarges(params, context)).map(
        ({ patient, drug, givenAt, culture }) => ({
          ...personFieldsOf(patient),
          KeShiMC: patient.department.name,
          RuYuanSJ: serverDate(patient.admittedAt),
          KangShengSMC: drug,
          KangShengSSYSJ: serverDate(givenAt),
          PeiYangMC: culture?.name ?? null,
          PeiYangSJSJ: culture ? serverDate(culture.sentAt) : null
        })
      ),

    /** Four counts: treated without an earlier sample, treated after one, left the department, left the hospital. */
    GetKangShengSSJTJ(params, context) {
      const patients = findDepartmentDischarges(params, context)
      const courses = antibioticCoursesOf(patients)
      const treatedAfterSampleCount = courses.filter(
        ({ givenAt, culture }) => culture && culture.sentAt < givenAt
      ).length
      const hospitalDischargeCount = findHospitalDischarges(params, context).length
      return [
        courses.length - treatedAfterSampleCount,
        treatedAfterSampleCount,
        patients.length,
        hospitalDischargeCount
      ].join()
    }
  },

  'API_GongYongYW.svc': {
    GetSiWangBRList: ({ KaiShiSJ, JieShuSJ, KeShiIDs, YuanQuMC }, { institution, now }) =>
      dischargedPatientsOf(institution)
        .filter(({ hasDied, department }) => hasDied && KeShiIDs.includes(department.id))
        .filter(
          patient => isOnCampus(patient, YuanQuMC) && isWithin(patient.dischargedAt, KaiShiSJ, JieShuSJ)
        )
        .map(patient => toDischargedRow(patient, now))
  }
})

const toDischargedRow = (patient: DischargedInpatient, now: Date): DischargedPatient => ({
  ...recordFieldsOf(patient, now),
  ChuYuanRQ: dayText(patient.dischargedAt)
})

function diseaseFlagsOf({ problems, operation }: DischargedInpatient, now: Date): DischargedPatient {
  const hasIllness = (pattern: RegExp) => problems.some(({ illness }) => pattern.test(illness))
  const hasTumour = hasIllness(/瘤|癌/)
  return {
    DanBingZhong: hasIllness(/心肌梗死|心力衰竭|急性脑梗死|获得性肺炎|阑尾炎/) ? '是' : '否',
    TangNiaoBing: hasIllness(/糖尿病/) ? '是' : '否',
    ZhongLiu: hasTumour ? '有' : '无',
    BingLiZD: hasTumour && operation && addDays(operation.date, 10) > now ? '1' : '0'
  }
}

const findHospitalDischarges = ({ StartTime, EndTime }: Record<string, string>, { institution }: Context) =>
  dischargedPatientsOf(institution).filter(({ dischargedAt }) => isWithin(dischargedAt, StartTime, EndTime))

const findDepartmentDischarges = (params: Record<string, string>, context: Context) =>
  findHospitalDischarges(params, context).filter(({ department }) => department.id === params.KeShiId)

const antibioticCoursesOf = (patients: DischargedInpatient[]) =>
  patients.flatMap(patient => {
    const course = antibioticCourseOf(patient)
    return course ? [{ patient, ...course }] : []
  })

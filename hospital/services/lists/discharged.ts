import type { AntibioticUse, DischargedPatient } from '../../../src/script/rows/patientLists'
import { addDays, dayText, serverDate } from '../../dates'
import { defineActions, type Context } from '../../service'
import { antibioticCourse } from '../../world/lists/antibiotics'
import { dischargedOf, type Discharged } from '../../world/lists/discharged'
import { isOnCampus, isWithin, personFields, recordFields } from '../../world/lists/rows'
import { matchesQuery } from '../../world/lists/queryTypes'

export default defineActions({
  'API_BingRenYW.svc': {
    GetChuYuanBrList: (params, { institution, user, now }) =>
      dischargedOf(institution)
        .filter(matchesQuery(params, user))
        .filter(({ discharged }) => isWithin(discharged, params.StartTime, params.EndTime))
        .filter(({ name, recordNumber }) => [name, recordNumber].some(text => text.includes(params.KeyWord)))
        .map(patient => ({ ...dischargedRow(patient, now), ...diseaseFlags(patient, now) })),

    GetChuYuanBRCX: ({ BingRenXM }, { institution, now }) =>
      dischargedOf(institution)
        .filter(({ name }) => name.includes(BingRenXM))
        .map(patient => dischargedRow(patient, now)),

    GetKangShengSSJ: (params, context): AntibioticUse[] =>
      treated(dischargedFromDepartment(params, context)).map(({ patient, drug, given, culture }) => ({
        ...personFields(patient),
        KeShiMC: patient.department.name,
        RuYuanSJ: serverDate(patient.admitted),
        KangShengSMC: drug,
        KangShengSSYSJ: serverDate(given),
        PeiYangMC: culture?.name ?? null,
        PeiYangSJSJ: culture ? serverDate(culture.sent) : null
      })),

    /** Four counts: treated without an earlier sample, treated after one, left the department, left the hospital. */
    GetKangShengSSJTJ(params, context) {
      const patients = dischargedFromDepartment(params, context)
      const courses = treated(patients)
      const sampledFirst = courses.filter(({ given, culture }) => culture && culture.sent < given).length
      const inAll = dischargedFromHospital(params, context).length
      return [courses.length - sampledFirst, sampledFirst, patients.length, inAll].join()
    }
  },

  'API_GongYongYW.svc': {
    GetSiWangBRList: ({ KaiShiSJ, JieShuSJ, KeShiIDs, YuanQuMC }, { institution, now }) =>
      dischargedOf(institution)
        .filter(({ hasDied, department }) => hasDied && KeShiIDs.includes(department.id))
        .filter(patient => isOnCampus(patient, YuanQuMC) && isWithin(patient.discharged, KaiShiSJ, JieShuSJ))
        .map(patient => dischargedRow(patient, now))
  }
})

const dischargedRow = (patient: Discharged, now: Date): DischargedPatient => ({
  ...recordFields(patient, now),
  ChuYuanRQ: dayText(patient.discharged)
})

function diseaseFlags({ problems, operation }: Discharged, now: Date): DischargedPatient {
  const has = (words: RegExp) => problems.some(({ illness }) => words.test(illness))
  const hasTumour = has(/瘤|癌/)
  return {
    DanBingZhong: has(/心肌梗死|心力衰竭|急性脑梗死|获得性肺炎|阑尾炎/) ? '是' : '否',
    TangNiaoBing: has(/糖尿病/) ? '是' : '否',
    ZhongLiu: hasTumour ? '有' : '无',
    BingLiZD: hasTumour && operation && addDays(operation.date, 10) > now ? '1' : '0'
  }
}

const dischargedFromHospital = ({ StartTime, EndTime }: Record<string, string>, { institution }: Context) =>
  dischargedOf(institution).filter(({ discharged }) => isWithin(discharged, StartTime, EndTime))

const dischargedFromDepartment = (params: Record<string, string>, context: Context) =>
  dischargedFromHospital(params, context).filter(({ department }) => department.id === params.KeShiId)

const treated = (patients: Discharged[]) =>
  patients.flatMap(patient => {
    const course = antibioticCourse(patient)
    return course ? [{ patient, ...course }] : []
  })

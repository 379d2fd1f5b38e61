import type { CriticalValueMessage } from '../../../src/script/rows/allianceNews'
import type {
  CriticalValueNotice,
  ExamCriticalValue,
  CriticalLabFields,
  LabCriticalValue
} from '../../../src/script/rows/criticalValues'
import { addDays, dayText, serverDate } from '../../dates'
import { memoize } from '../../memoize'
import { defineActions, refuse, type Context } from '../../service'
import { registryOf } from '../../world/alliance/patients'
import { urgentOutpatientOf } from '../../world/clinic/reports'
import { criticalValuesOf, type CriticalValue } from '../../world/record/criticalValues'
import type { Patient } from '../../world/patient'
import type { Institution } from '../../world/institution'
import { toReportRow } from '../../world/record/labRows'
import { recentStaysOf } from '../../world/lists/discharged'
import { isOnCampus } from '../../world/lists/rows'
import { criticalExamsOf } from '../../world/record/exams'
import { referralCasesOf } from '../../world/referral/cases'

interface Confirmation {
  confirmedBy: string
  time: Date
  opinion: string
}

const LISTED_DAY_COUNT = 45
const [LIST_PAGE_SIZE, NOTICE_PAGE_SIZE] = [30, 10]

/** By the id of the value or exam. Null until somebody has confirmed it. */
const confirmationsOf = memoize((_: Institution) => new Map<string, Confirmation | null>())

/** Values from before yesterday were confirmed by the resident in charge. */
function ensureConfirmationEntry(id: string, patient: Patient, reportedAt: Date, institution: Institution) {
  const isBeforeYesterday = dayText(reportedAt) < dayText(addDays(institution.worldStart, -1))
  const residentConfirmation = {
    confirmedBy: patient.resident.name,
    time: addDays(reportedAt, 0.006),
    opinion: '已查看患者并处理，按时复查。'
  }
  if (!confirmationsOf(institution).has(id))
    confirmationsOf(institution).set(id, isBeforeYesterday ? residentConfirmation : null)
  return confirmationsOf(institution).get(id)
}

function saveConfirmation(id: string, confirmerName: string, opinion: string, { institution, now }: Context) {
  const previousConfirmation = confirmationsOf(institution).get(id)
  if (previousConfirmation === undefined) refuse('未找到该危急值')
  // The same person may confirm again, because the first response may have been lost.
  if (previousConfirmation && previousConfirmation.confirmedBy !== confirmerName)
    refuse(`该危急值已由${previousConfirmation.confirmedBy}确认`)
  confirmationsOf(institution).set(id, { confirmedBy: confirmerName, opinion, time: now })
}

const confirmationFieldsOf = ({ sex, age }: Patient, confirmation?: Confirmation | null) => ({
  XingBie: sex,
  NianLing: age,
  QueRenZT: confirmation ? '已确认' : '未确认',
  QueRenSJ: confirmation ? serverDate(confirmation.time) : null
})

/** Patients of one of the user's departments, or of their first three departments on the campus. */
function patientsFor({ KeShiID, YuanQuMC }: Record<string, string>, { user, institution }: Context) {
  const departments = user.visibleDepartments
    .filter(department => (KeShiID ? department.id === KeShiID : isOnCampus({ department }, YuanQuMC)))
    .slice(0, 3)
  return [...recentStaysOf(institution), urgentOutpatientOf(institution).patient].filter(({ department }) =>
    departments.includes(department)
  )
}

/** The card number of an outpatient. */
function cardNumberOf(patient: Patient, institution: Institution) {
  const urgentOutpatient = urgentOutpatientOf(institution)
  return patient === urgentOutpatient.patient ? urgentOutpatient.cardNumber : undefined
}

/** `LeiXing` is "1" for today, "2" for the days before, and '' for both. */
const matchesDayFilter = (LeiXing: string, time: Date, now: Date) =>
  !LeiXing || (dayText(time) === dayText(now)) === (LeiXing === '1')

const pageOf = <Row>(rows: Row[], pageNumber: number, pageSize: number) =>
  rows.slice((pageNumber - 1) * pageSize, pageNumber * pageSize)

const patientFieldsOf = ({ department, bed, name }: Patient) => ({
  DangQianKS: department.name,
  DangQianCW: bed,
  BingRenXM: name
})

/** Inpatients who are in the registry of the user's community, or have been referred to it. */
function patientsOfCommunity({ hospital: { world }, institution, user }: Context) {
  const referredCases = referralCasesOf(world).filter(({ receiverId }) => receiverId === user.communityId)
  const identities = [
    ...registryOf(world, user.communityId).map(({ identity }) => identity),
    ...referredCases.map(({ form }) => form.ShenFenZhen)
  ]
  return institution.inpatients.filter(({ identity }) => identity && identities.includes(identity))
}

const toAllianceMessage = ({ patient, report, result }: CriticalValue): CriticalValueMessage => ({
  科室: patient.department.name,
  床位: patient.bed,
  姓名: patient.name,
  项目名称: result.name,
  推送日期: dayText(report.reportedAt).slice(5),
  病人ID: patient.id,
  样本号: report.sampleNumber,
  申请时间: serverDate(report.requestedAt),
  接收时间: serverDate(report.reportedAt)
})

function toCriticalLabFields({ patient, report, result }: CriticalValue): CriticalLabFields {
  const { ShuJuLX: _kind, JieShouNF: _year, JieShouSJ2: _day, ...reportHeader } = toReportRow(patient, report)
  return { ...reportHeader, ...patientFieldsOf(patient), JianYanZBMC: result.name }
}

function toLabRow(value: CriticalValue, institution: Institution): LabCriticalValue {
  const { patient, report, result } = value
  const JiLuXH = report.sampleNumber + result.id
  const confirmation = ensureConfirmationEntry(JiLuXH, patient, report.reportedAt, institution)
  const cardNumber = cardNumberOf(patient, institution)
  return {
    ...toCriticalLabFields(value),
    ...confirmationFieldsOf(patient, confirmation),
    JiLuXH,
    JiuZhenLX: cardNumber ? '1' : '2',
    BingAnHao: cardNumber ?? patient.recordNumber,
    JianYanXMMC: result.name,
    JianYanJGZ: result.text,
    XIANGMUDW: result.unit,
    CanKaoFW: `${result.low}-${result.high}`,
    QueRenBZ: confirmation?.opinion ?? null,
    QueRenRen: confirmation?.confirmedBy ?? null
  }
}

export default defineActions({
  'API_GongYongYW.svc': {
    GetJianYanWJZLSList(params, context): LabCriticalValue[] {
      const values = criticalValuesOf(patientsFor(params, context), context.now, LISTED_DAY_COUNT).filter(
        ({ report }) => matchesDayFilter(params.LeiXing, report.reportedAt, context.now)
      )
      return pageOf(values, params.PageIndex, LIST_PAGE_SIZE).map(value =>
        toLabRow(value, context.institution)
      )
    },

    GetJianChaWJZLSList: (params, context): ExamCriticalValue[] =>
      criticalExamsOf(patientsFor(params, context), context.now)
        .filter(({ patient }) => params.KeShiIDList.includes(patient.department.name))
        .filter(({ exam }) => matchesDayFilter(params.LeiXing, exam.time, context.now))
        .map(({ patient, exam }) => {
          const confirmation = ensureConfirmationEntry(exam.id, patient, exam.time, context.institution)
          const JiuZhenKH = cardNumberOf(patient, context.institution)
          return {
            ...confirmationFieldsOf(patient, confirmation),
            JianChaID: exam.id,
            JianChaXM: exam.name,
            BaoGaoSJT: serverDate(exam.time),
            ZhuYuanBZ: JiuZhenKH ? '0' : '1',
            JiuZhenKH,
            ShenQingKS: patient.department.name,
            ChuangWeiHao: patient.bed,
            BingRenXM: patient.name,
            BingRenID: patient.id,
            SuoJian: exam.findings,
            ZhenDuanJG: exam.conclusion,
            QueRenYJ: confirmation?.opinion ?? null,
            QueRenRXM: confirmation?.confirmedBy ?? null
          }
        }),

    /** The alliance's list sends `currentPage`, and gets its rows in another form. */
    GetWeiJiZhiList(
      { DangQianYe, currentPage },
      context
    ): CriticalValueNotice[] | { Data: CriticalValueMessage[] } {
      const patients = patientsFor({}, context).filter(patient => !cardNumberOf(patient, context.institution))
      if (currentPage) {
        const values = criticalValuesOf(
          context.user.communityId ? patientsOfCommunity(context) : patients,
          context.now,
          LISTED_DAY_COUNT
        )
        return { Data: pageOf(values, currentPage, NOTICE_PAGE_SIZE).map(toAllianceMessage) }
      }
      const notices = [
        ...criticalValuesOf(patients, context.now, LISTED_DAY_COUNT).map(value => ({
          time: value.report.reportedAt,
          row: { ...toCriticalLabFields(value), YeWuLX: '1' }
        })),
        ...criticalExamsOf(patients, context.now).map(({ patient, exam }) => ({
          time: exam.time,
          row: { ...patientFieldsOf(patient), JianYanZBMC: exam.name, JianChaID: exam.id, YeWuLX: '2' }
        }))
      ].sort((a, b) => +b.time - +a.time)
      return pageOf(notices, DangQianYe, NOTICE_PAGE_SIZE).map(({ time, row }) => ({
        ...row,
        TuiSongSJ: serverDate(time)
      }))
    }
  },

  'API_BingRenYW.svc': {
    UpdateJianYanWJZFK: ({ JianYanWZJID, QueRenRXM, BeiZhu }, context) =>
      saveConfirmation(JianYanWZJID, QueRenRXM, BeiZhu, context),

    UpdateJianChaWJZFK: ({ JianChaID, QueRenRXM, QueRenYJ }, context) =>
      saveConfirmation(JianChaID, QueRenRXM, QueRenYJ, context)
  }
})

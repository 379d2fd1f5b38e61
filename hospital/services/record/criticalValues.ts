import type { CriticalValueMessage } from '../../../src/script/rows/allianceNews'
import type {
  CriticalValueNotice,
  ExamCriticalValue,
  LabAlarm,
  LabCriticalValue
} from '../../../src/script/rows/criticalValues'
import { addDays, dayText, serverDate } from '../../dates'
import { oncePer } from '../../oncePer'
import { defineActions, refuse, type Context } from '../../service'
import { registryOf } from '../../world/alliance/patients'
import { urgentCheckUp } from '../../world/clinic/reports'
import { criticalValues, type CriticalValue } from '../../world/record/criticalValues'
import type { Inpatient } from '../../world/inpatient'
import type { Institution } from '../../world/institution'
import { reportRow } from '../../world/record/labRows'
import { staysOf } from '../../world/lists/discharged'
import { isOnCampus } from '../../world/lists/rows'
import { criticalExams } from '../../world/record/exams'
import { referralCases } from '../../world/referral/cases'

interface Confirmation {
  doctor: string
  time: Date
  opinion: string
}

const DAYS_KEPT = 45
const [LIST_PAGE, NOTICE_PAGE] = [30, 10]

/** By the id of the value or exam. Null until a doctor has confirmed it. */
const confirmations = oncePer((_: Institution) => new Map<string, Confirmation | null>())

/** Values from before yesterday were confirmed by the resident in charge. */
function confirmationOf(id: string, patient: Inpatient, received: Date, institution: Institution) {
  const isBeforeYesterday = dayText(received) < dayText(addDays(institution.began, -1))
  const usual = {
    doctor: patient.resident.name,
    time: addDays(received, 0.006),
    opinion: '已查看患者并处理，按时复查。'
  }
  if (!confirmations(institution).has(id))
    confirmations(institution).set(id, isBeforeYesterday ? usual : null)
  return confirmations(institution).get(id)
}

function confirm(id: string, doctor: string, opinion: string, { institution, now }: Context) {
  const before = confirmations(institution).get(id)
  if (before === undefined) refuse('未找到该危急值')
  // The same doctor may confirm again, because the first response may have been lost.
  if (before && before.doctor !== doctor) refuse(`该危急值已由${before.doctor}确认`)
  confirmations(institution).set(id, { doctor, opinion, time: now })
}

const stateOf = ({ sex, age }: Inpatient, confirmation?: Confirmation | null) => ({
  XingBie: sex,
  NianLing: age,
  QueRenZT: confirmation ? '已确认' : '未确认',
  QueRenSJ: confirmation ? serverDate(confirmation.time) : null
})

/** Patients of one of the user's wards, or of their first three wards on the campus. */
function patientsFor({ KeShiID, YuanQuMC }: Record<string, string>, { user, institution }: Context) {
  const wards = user.wards
    .filter(department => (KeShiID ? department.id === KeShiID : isOnCampus({ department }, YuanQuMC)))
    .slice(0, 3)
  return [...staysOf(institution), urgentCheckUp(institution).patient].filter(({ department }) =>
    wards.includes(department)
  )
}

/** The card number of an outpatient. */
function cardOf(patient: Inpatient, institution: Institution) {
  const urgent = urgentCheckUp(institution)
  return patient === urgent.patient ? urgent.card : undefined
}

/** `LeiXing` is "1" for today, "2" for the days before, and '' for both. */
const matchesDay = (LeiXing: string, time: Date, now: Date) =>
  !LeiXing || (dayText(time) === dayText(now)) === (LeiXing === '1')

const pageOf = <Row>(rows: Row[], number: number, size: number) =>
  rows.slice((number - 1) * size, number * size)

const whereabouts = ({ department, bed, name }: Inpatient) => ({
  DangQianKS: department.name,
  DangQianCW: bed,
  BingRenXM: name
})

/** Inpatients who are in the registry of the user's community, or have been referred to it. */
function patientsOfCommunity({ hospital: { world }, institution, user }: Context) {
  const referred = referralCases(world).filter(({ to }) => to === user.community)
  const identities = [
    ...registryOf(world, user.community).map(({ identity }) => identity),
    ...referred.map(({ form }) => form.ShenFenZhen)
  ]
  return institution.inpatients.filter(({ identity }) => identity && identities.includes(identity))
}

const allianceMessage = ({ patient, report, result }: CriticalValue): CriticalValueMessage => ({
  科室: patient.department.name,
  床位: patient.bed,
  姓名: patient.name,
  项目名称: result.name,
  推送日期: dayText(report.received).slice(5),
  病人ID: patient.id,
  样本号: report.number,
  申请时间: serverDate(report.requested),
  接收时间: serverDate(report.received)
})

function labAlarm({ patient, report, result }: CriticalValue): LabAlarm {
  const { ShuJuLX: _kind, JieShouNF: _year, JieShouSJ2: _day, ...head } = reportRow(patient, report)
  return { ...head, ...whereabouts(patient), JianYanZBMC: result.name }
}

function labRow(value: CriticalValue, institution: Institution): LabCriticalValue {
  const { patient, report, result } = value
  const JiLuXH = report.number + result.id
  const confirmation = confirmationOf(JiLuXH, patient, report.received, institution)
  const card = cardOf(patient, institution)
  return {
    ...labAlarm(value),
    ...stateOf(patient, confirmation),
    JiLuXH,
    JiuZhenLX: card ? '1' : '2',
    BingAnHao: card ?? patient.recordNumber,
    JianYanXMMC: result.name,
    JianYanJGZ: result.text,
    XIANGMUDW: result.unit,
    CanKaoFW: `${result.low}-${result.high}`,
    QueRenBZ: confirmation?.opinion ?? null,
    QueRenRen: confirmation?.doctor ?? null
  }
}

export default defineActions({
  'API_GongYongYW.svc': {
    GetJianYanWJZLSList(params, context): LabCriticalValue[] {
      const values = criticalValues(patientsFor(params, context), context.now, DAYS_KEPT).filter(
        ({ report }) => matchesDay(params.LeiXing, report.received, context.now)
      )
      return pageOf(values, params.PageIndex, LIST_PAGE).map(value => labRow(value, context.institution))
    },

    GetJianChaWJZLSList: (params, context): ExamCriticalValue[] =>
      criticalExams(patientsFor(params, context), context.now)
        .filter(({ patient }) => params.KeShiIDList.includes(patient.department.name))
        .filter(({ exam }) => matchesDay(params.LeiXing, exam.time, context.now))
        .map(({ patient, exam }) => {
          const confirmation = confirmationOf(exam.id, patient, exam.time, context.institution)
          const JiuZhenKH = cardOf(patient, context.institution)
          return {
            ...stateOf(patient, confirmation),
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
            QueRenRXM: confirmation?.doctor ?? null
          }
        }),

    /** The alliance's list sends `currentPage`, and gets its rows in another form. */
    GetWeiJiZhiList(
      { DangQianYe, currentPage },
      context
    ): CriticalValueNotice[] | { Data: CriticalValueMessage[] } {
      const patients = patientsFor({}, context).filter(patient => !cardOf(patient, context.institution))
      if (currentPage) {
        const values = criticalValues(
          context.user.community ? patientsOfCommunity(context) : patients,
          context.now,
          DAYS_KEPT
        )
        return { Data: pageOf(values, currentPage, NOTICE_PAGE).map(allianceMessage) }
      }
      const notices = [
        ...criticalValues(patients, context.now, DAYS_KEPT).map(value => ({
          time: value.report.received,
          row: { ...labAlarm(value), YeWuLX: '1' }
        })),
        ...criticalExams(patients, context.now).map(({ patient, exam }) => ({
          time: exam.time,
          row: { ...whereabouts(patient), JianYanZBMC: exam.name, JianChaID: exam.id, YeWuLX: '2' }
        }))
      ].sort((a, b) => +b.time - +a.time)
      return pageOf(notices, DangQianYe, NOTICE_PAGE).map(({ time, row }) => ({
        ...row,
        TuiSongSJ: serverDate(time)
      }))
    }
  },

  'API_BingRenYW.svc': {
    UpdateJianYanWJZFK: ({ JianYanWZJID, QueRenRXM, BeiZhu }, context) =>
      confirm(JianYanWZJID, QueRenRXM, BeiZhu, context),

    UpdateJianChaWJZFK: ({ JianChaID, QueRenRXM, QueRenYJ }, context) =>
      confirm(JianChaID, QueRenRXM, QueRenYJ, context)
  }
})

import { getFormatedDate } from '@/script/dates'
import { asText, is, type Loose } from '@/script/loose'
import type { ApplicationSummary } from '@/script/rows/admission'
import type { RegistrationRecord } from '@/script/rows/booking'
import type { ExamBookingRecord } from '@/script/rows/examBooking'
import type { HistoryRow } from '@/script/rows/registry'
import { renderTimeShort } from '@/script/serverDates'

/** A registration, exam or admission, whichever list it comes from. */
export interface Booking {
  /** "挂号", "检查" or "住院". */
  kind: Loose
  id: Loose
  state: Loose
  /** "1": the partner hospital's own report or record can be opened. */
  jump?: Loose
  hospitalId?: Loose
  hospital: Loose
  formNumber?: Loose
  examNumber?: Loose
  patient: Loose
  title: string
  time: string
  /** A tag before the title. */
  label?: string
  /** A tag at the right: the state. */
  badge?: string
}

export type Destination = 'registration' | 'exam' | 'report' | 'application' | 'record'

/** What a tap on a booking opens. */
export function destination({
  kind,
  state,
  jump
}: Pick<Booking, 'kind' | 'state' | 'jump'>): Destination | undefined {
  if (is(kind, '挂号')) return 'registration'
  if (is(kind, '检查')) return is(state, '已报告') && is(jump, 1) ? 'report' : 'exam'
  if (!is(kind, '住院') || is(state, '已入院')) return undefined
  if (!is(state, '已出院') || is(jump, 0)) return 'application'
  return is(jump, 1) ? 'record' : undefined
}

const joined = (parts: Loose[], by: string) => parts.filter(part => asText(part)).join(by)

export const fromHistory = (row: HistoryRow, patient: string): Booking => ({
  kind: row.LiShiJLLX,
  id: row.ID,
  state: row.ZhuangTai,
  jump: row.TiaoZhuanLX,
  hospitalId: row.YiYuanID,
  hospital: row.YuYueYY,
  patient,
  title: asText(row.XiangMuMC),
  time: asText(row.ShiJian),
  label: ['住院', '检查', '挂号'].find(kind => is(row.LiShiJLLX, kind)),
  badge: asText(row.ZhuangTai)
})

export const fromExam = (row: ExamBookingRecord): Booking => ({
  kind: '检查',
  id: row.JIANCHAID,
  state: row.YUYUEQRLX,
  jump: row.TIAOZHUANLX,
  hospitalId: row.HOSPITALID,
  hospital: row.SHENQINGYYMC,
  formNumber: row.YUYUESQDBH,
  examNumber: row.JIANCHAHAO,
  patient: row.BINGRENXM,
  title: joined([row.JIANCHAXMLX, row.JIANCHASBMC], '-'),
  time: row.YUYUERQ && row.YUYUESJ ? `${row.YUYUERQ} ${row.YUYUESJ}` : '',
  badge: asText(row.YUYUEQRLX)
})

const registrationStates: Record<string, string> = { 成功: '待就诊', 取消: '已取消', 就诊: '已就诊' }

export const fromRegistration = (row: RegistrationRecord): Booking => ({
  kind: '挂号',
  id: row.YuYueGHID,
  state: row.YuYueZT,
  hospitalId: row.YuYueYYID,
  hospital: row.YuYueYY,
  patient: row.XingMing,
  title: joined([row.YuYueKS, row.YuYueYS], ' '),
  time: row.JiuZhenRQ ? joined([getFormatedDate(asText(row.JiuZhenRQ), 'Md'), row.JiuZhenSJD], ' ') : '',
  badge: registrationStates[asText(row.YuYueZT)]
})

export const fromAdmission = (row: ApplicationSummary): Booking => ({
  kind: '住院',
  id: row.RuYuanSQID,
  state: row.ShenQingZT,
  jump: row.TiaoZhuanLX,
  hospital: row.YuYueYY,
  patient: row.XingMing,
  title: asText(row.RuYuanKS),
  time: renderTimeShort(asText(row.YuYueZYSJ), 3),
  badge: is(row.ShenQingZT, '拒绝') ? '已拒绝' : asText(row.ShenQingZT)
})

import { getFormatedDate } from '@/script/dates'
import { asCode, asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { AdmissionApplicationRow } from '@/script/rows/admission'
import type { RegistrationRecord } from '@/script/rows/booking'
import type { ExamBookingRecord } from '@/script/rows/examBooking'
import type { BookingHistoryRow } from '@/script/rows/registry'
import { renderTimeShort } from '@/script/serverDates'

/** A registration, exam or admission, whichever list it comes from. */
export interface Booking {
  /** "挂号", "检查" or "住院". */
  kind: ServiceValue
  id: ServiceValue
  state: ServiceValue
  /** "1": the partner hospital's own report or record can be opened. */
  resultLinkType?: ServiceValue
  hospitalId?: ServiceValue
  hospitalName: ServiceValue
  formNumber?: ServiceValue
  examNumber?: ServiceValue
  patientName: ServiceValue
  title: string
  time: string
  /** A tag before the title. */
  kindTag?: string
  /** A tag at the right: the state. */
  stateTag?: string
}

export type Destination = 'registration' | 'exam' | 'report' | 'application' | 'record'

/** What a tap on a booking opens. */
export function destinationOf({
  kind,
  state,
  resultLinkType
}: Pick<Booking, 'kind' | 'state' | 'resultLinkType'>): Destination | undefined {
  if (equals(kind, '挂号')) return 'registration'
  if (equals(kind, '检查')) return equals(state, '已报告') && equals(resultLinkType, 1) ? 'report' : 'exam'
  if (!equals(kind, '住院') || equals(state, '已入院')) return undefined
  if (!equals(state, '已出院') || equals(resultLinkType, 0)) return 'application'
  return equals(resultLinkType, 1) ? 'record' : undefined
}

const joinTexts = (parts: ServiceValue[], separator: string) =>
  parts.filter(part => asText(part)).join(separator)

export const bookingFromHistory = (row: BookingHistoryRow, patientName: string): Booking => ({
  kind: row.LiShiJLLX,
  id: row.ID,
  state: row.ZhuangTai,
  resultLinkType: row.TiaoZhuanLX,
  hospitalId: row.YiYuanID,
  hospitalName: row.YuYueYY,
  patientName,
  title: asText(row.XiangMuMC),
  time: asText(row.ShiJian),
  kindTag: ['住院', '检查', '挂号'].find(kind => equals(row.LiShiJLLX, kind)),
  stateTag: asText(row.ZhuangTai)
})

export const bookingFromExam = (row: ExamBookingRecord): Booking => ({
  kind: '检查',
  id: row.JIANCHAID,
  state: row.YUYUEQRLX,
  resultLinkType: row.TIAOZHUANLX,
  hospitalId: row.HOSPITALID,
  hospitalName: row.SHENQINGYYMC,
  formNumber: row.YUYUESQDBH,
  examNumber: row.JIANCHAHAO,
  patientName: row.BINGRENXM,
  title: joinTexts([row.JIANCHAXMLX, row.JIANCHASBMC], '-'),
  time: row.YUYUERQ && row.YUYUESJ ? `${row.YUYUERQ} ${row.YUYUESJ}` : '',
  stateTag: asText(row.YUYUEQRLX)
})

const registrationStateTexts: Record<string, string> = { 成功: '待就诊', 取消: '已取消', 就诊: '已就诊' }

export const bookingFromRegistration = (row: RegistrationRecord): Booking => ({
  kind: '挂号',
  id: row.YuYueGHID,
  state: row.YuYueZT,
  hospitalId: row.YuYueYYID,
  hospitalName: row.YuYueYY,
  patientName: row.XingMing,
  title: joinTexts([row.YuYueKS, row.YuYueYS], ' '),
  time: row.JiuZhenRQ ? joinTexts([getFormatedDate(asText(row.JiuZhenRQ), 'Md'), row.JiuZhenSJD], ' ') : '',
  stateTag: registrationStateTexts[asCode(row.YuYueZT)]
})

export const bookingFromApplication = (row: AdmissionApplicationRow): Booking => ({
  kind: '住院',
  id: row.RuYuanSQID,
  state: row.ShenQingZT,
  resultLinkType: row.TiaoZhuanLX,
  hospitalName: row.YuYueYY,
  patientName: row.XingMing,
  title: asText(row.RuYuanKS),
  time: renderTimeShort(asText(row.YuYueZYSJ), 3),
  stateTag: equals(row.ShenQingZT, '拒绝') ? '已拒绝' : asText(row.ShenQingZT)
})

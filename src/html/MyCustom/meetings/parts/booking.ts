import { getAddedDate } from '@/script/dates'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { MeetingBooking, MeetingDetail } from '@/script/rows/meetings'
import { renderTimeShort } from '@/script/serverDates'

/** How many days after today a room can be booked. */
export const MAX_DAYS_AHEAD = 7

/** "08:00" also for "8:00", because times are compared as texts. */
const toTime = (time: ServiceValue) => asText(time).replace(/^\d:/, '0$&')

export const bookingOf = (detail: Partial<MeetingDetail>): MeetingBooking => ({
  ZhuTi: asText(detail.ZhuTi),
  QuanTian: equals(detail.QuanTian, 1) ? '1' : '0',
  HuiYiRQ: renderTimeShort(detail.HuiYiRQ, 3),
  KaiShiSJ: toTime(detail.KaiShiSJ),
  JieShuSJ: toTime(detail.JieShuSJ),
  HuiYiNR: asText(detail.HuiYiNR),
  CanHuiRY: asText(detail.CanHuiRY)
})

export const dayRulesOf = (day: string): [boolean, string][] => [
  [day > getAddedDate(MAX_DAYS_AHEAD), '只能预约1星期内'],
  [day < getAddedDate(0), '会议时间选择错误，不能预约今天之前的日期']
]

export function bookingRulesOf({ ZhuTi, QuanTian, KaiShiSJ, JieShuSJ }: MeetingBooking): [boolean, string][] {
  const needsTimes = equals(QuanTian, 0)
  return [
    [!ZhuTi, '请输入会议主题'],
    [needsTimes && !KaiShiSJ, '请输入开始时间'],
    [needsTimes && !JieShuSJ, '请输入结束时间'],
    [needsTimes && KaiShiSJ >= JieShuSJ, '开始时间不能大于结束时间']
  ]
}

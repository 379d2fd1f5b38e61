import { getAddedDate } from '@/script/dates'
import { asText, is } from '@/script/loose'
import type { Booking, MeetingDetail } from '@/script/rows/meetings'
import { renderTimeShort } from '@/script/serverDates'

/** How many days after today a room can be booked. */
export const DAYS_AHEAD = 7

export const bookingOf = (detail: Partial<MeetingDetail>): Booking => ({
  ZhuTi: asText(detail.ZhuTi),
  QuanTian: is(detail.QuanTian, 1) ? '1' : '0',
  HuiYiRQ: renderTimeShort(detail.HuiYiRQ, 3),
  KaiShiSJ: asText(detail.KaiShiSJ),
  JieShuSJ: asText(detail.JieShuSJ),
  HuiYiNR: asText(detail.HuiYiNR),
  CanHuiRY: asText(detail.CanHuiRY)
})

export const dayRules = (day: string): [boolean, string][] => [
  [day > getAddedDate(DAYS_AHEAD), '只能预约1星期内'],
  [day < getAddedDate(0), '会议时间选择错误，不能预约今天之前的日期']
]

export function bookingRules({ ZhuTi, QuanTian, KaiShiSJ, JieShuSJ }: Booking): [boolean, string][] {
  const hasTimes = is(QuanTian, 0)
  return [
    [!ZhuTi, '请输入会议主题'],
    [hasTimes && !KaiShiSJ, '请输入开始时间'],
    [hasTimes && !JieShuSJ, '请输入结束时间'],
    [hasTimes && KaiShiSJ >= JieShuSJ, '开始时间不能大于结束时间']
  ]
}

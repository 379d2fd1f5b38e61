import { asNumber, asText, equals } from '@/script/serviceValue'
import type { MeetingRow } from '@/script/rows/meetings'

export interface HourRow {
  label: string
  subject: string
  /** Absent: the hour is free. */
  meeting?: MeetingRow
}

export const twoDigitNumbers = (count: number) =>
  Array.from({ length: count }, (_, index) => String(index).padStart(2, '0'))

/** The 25 rows of a day. If two meetings share an hour, a tap opens the one that is later in the list. */
export function hourRowsOf(meetings: MeetingRow[]): HourRow[] {
  const allDayMeeting = meetings.find(({ QuanTian }) => equals(QuanTian, 1))
  const visibleMeetings = allDayMeeting ? [{ ...allDayMeeting, KaiShiSJ: 0, JieShuSJ: 25 }] : meetings
  return twoDigitNumbers(25).map((hourText, hour) => ({
    label: `${hourText}:00`,
    subject: asText(visibleMeetings.findLast(({ KaiShiSJ }) => asNumber(KaiShiSJ) === hour)?.ZhuTi),
    meeting: visibleMeetings.findLast(
      ({ KaiShiSJ, JieShuSJ }) => (asNumber(KaiShiSJ) ?? 25) <= hour && hour < (asNumber(JieShuSJ) ?? 0)
    )
  }))
}

import { asNumber, asText, is } from '@/script/loose'
import type { MeetingRow } from '@/script/rows/meetings'

export interface Hour {
  label: string
  subject: string
  /** Absent: the hour is free. */
  meeting?: MeetingRow
}

export const twoDigits = (count: number) =>
  Array.from({ length: count }, (_, n) => String(n).padStart(2, '0'))

/** The 25 rows of a day. If two meetings share an hour, a tap opens the one that is later in the list. */
export function hoursOf(meetings: MeetingRow[]): Hour[] {
  const allDay = meetings.find(({ QuanTian }) => is(QuanTian, 1))
  const drawn = allDay ? [{ ...allDay, KaiShiSJ: 0, JieShuSJ: 25 }] : meetings
  return twoDigits(25).map((key, hour) => ({
    label: `${key}:00`,
    subject: asText(drawn.findLast(({ KaiShiSJ }) => asNumber(KaiShiSJ) === hour)?.ZhuTi),
    meeting: drawn.findLast(
      ({ KaiShiSJ, JieShuSJ }) => (asNumber(KaiShiSJ) ?? 25) <= hour && hour < (asNumber(JieShuSJ) ?? 0)
    )
  }))
}

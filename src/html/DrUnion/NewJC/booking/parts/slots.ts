import { strToDate } from '@/script/dates'
import { asText, equals } from '@/script/serviceValue'
import type { DeviceSlotRow } from '@/script/rows/examBooking'

/** The eight days that can be booked, each with the event that reports it as full. */
export const fullDayEventNames = {
  one: 'jianChaSFCZone',
  two: 'jianChaSFCZtwo',
  three: 'jianChaSFCZthree',
  four: 'jianChaSFCZfour',
  five: 'jianChaSFCZfive',
  six: 'jianChaSFCZsix',
  seven: 'jianChaSFCZseven',
  eight: 'jianChaSFCZeight'
} as const
export type DayId = keyof typeof fullDayEventNames
export type FullDayEvents = Record<(typeof fullDayEventNames)[DayId], { dayID: DayId }>

/** Whether the slot of that day is over. One that lasts until midnight or longer, or has no end, stays free. */
export function hasEnded(day: string, { YUYUEKSSJ, YUYUEJSSJ }: DeviceSlotRow, now = Date.now()): boolean {
  const [start, end] = [YUYUEKSSJ, YUYUEJSSJ].map(time => {
    const [hour, minute] = asText(time).split(':').map(Number)
    return strToDate(day).setHours(hour, minute)
  })
  return end > start && end <= now
}

/** Consecutive slots with the same start and end, which show as one. A tap chooses the last of them. */
export interface DeviceSlotGroup {
  lastSlot: DeviceSlotRow
  count: number
}

export function groupDeviceSlots(rows: DeviceSlotRow[]): DeviceSlotGroup[] {
  const groups: DeviceSlotGroup[] = []
  for (const row of rows) {
    const lastGroup = groups.at(-1)
    const isSameTime =
      lastGroup &&
      equals(lastGroup.lastSlot.YUYUEKSSJ, row.YUYUEKSSJ) &&
      equals(lastGroup.lastSlot.YUYUEJSSJ, row.YUYUEJSSJ)
    if (isSameTime) Object.assign(lastGroup, { lastSlot: row, count: lastGroup.count + 1 })
    else groups.push({ lastSlot: row, count: 1 })
  }
  return groups
}

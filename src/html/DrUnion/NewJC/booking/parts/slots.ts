import { is } from '@/script/loose'
import type { DeviceSlotRow } from '@/script/rows/examBooking'

/** The eight days that can be booked, each with the event that reports it as full. */
export const fullDayEvents = {
  one: 'jianChaSFCZone',
  two: 'jianChaSFCZtwo',
  three: 'jianChaSFCZthree',
  four: 'jianChaSFCZfour',
  five: 'jianChaSFCZfive',
  six: 'jianChaSFCZsix',
  seven: 'jianChaSFCZseven',
  eight: 'jianChaSFCZeight'
} as const
export type Day = keyof typeof fullDayEvents
export type FullDayEvents = Record<(typeof fullDayEvents)[Day], { dayID: Day }>

/** Consecutive slots with the same start and end, which show as one. A tap chooses the last of them. */
export interface SlotRun {
  last: DeviceSlotRow
  count: number
}

export function slotRuns(rows: DeviceSlotRow[]): SlotRun[] {
  const runs: SlotRun[] = []
  for (const row of rows) {
    const run = runs.at(-1)
    const isSameTime = run && is(run.last.YUYUEKSSJ, row.YUYUEKSSJ) && is(run.last.YUYUEJSSJ, row.YUYUEJSSJ)
    if (isSameTime) Object.assign(run, { last: row, count: run.count + 1 })
    else runs.push({ last: row, count: 1 })
  }
  return runs
}

import { is } from '@/script/loose'
import type { DeviceSlotRow } from '@/script/rows/examBooking'

/** The days that can be booked, and the event of each that says that it has no free place. */
export const fullDayEvents = {
  one: 'jianChaSFCZone',
  two: 'jianChaSFCZtwo',
  three: 'jianChaSFCZthree',
  four: 'jianChaSFCZfour',
  five: 'jianChaSFCZfive',
  six: 'jianChaSFCZsix',
  seven: 'jianChaSFCZseven',
  eight: 'jianChaSFCZeight'
}

/** Places that follow each other with the same start and end; the last one stands for all. */
export interface SlotRun {
  last: DeviceSlotRow
  count: number
}

export function slotRuns(rows: DeviceSlotRow[]): SlotRun[] {
  const runs: SlotRun[] = []
  for (const row of rows) {
    const run = runs.at(-1)
    const goesOn = run && is(run.last.YUYUEKSSJ, row.YUYUEKSSJ) && is(run.last.YUYUEJSSJ, row.YUYUEJSSJ)
    if (goesOn) Object.assign(run, { last: row, count: run.count + 1 })
    else runs.push({ last: row, count: 1 })
  }
  return runs
}

import { strToDate } from '@/script/dates'
import { asNumber, asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { FreeSlot, ScheduleRow } from '@/script/rows/booking'

const countIn = (value: ServiceValue) => Math.max(0, asNumber(value) ?? 0)

export const freeSlotCountOf = ({
  SHANGWUHYSYS,
  XIAWUHYSYS
}: Pick<ScheduleRow, 'SHANGWUHYSYS' | 'XIAWUHYSYS'>) => countIn(SHANGWUHYSYS) + countIn(XIAWUHYSYS)

export type HalfDay = '上午' | '下午'

/** The halves of the day with at least so many numbers. A full half has 0 numbers, one without a clinic -1. */
const halvesWith = (slotCount: number, { SHANGWUHYSYS, XIAWUHYSYS }: ScheduleRow) =>
  (['上午', '下午'] as const).filter(
    half => (asNumber({ 上午: SHANGWUHYSYS, 下午: XIAWUHYSYS }[half]) ?? -1) >= slotCount
  )
const freeHalvesOf = (row: ScheduleRow) => halvesWith(1, row)
const clinicHalvesOf = (row: ScheduleRow) => halvesWith(0, row)

const rowsOfDoctor = ({ YISHENGDM }: ScheduleRow, rows: ScheduleRow[]) =>
  rows.filter(row => equals(row.YISHENGDM, YISHENGDM))

/**
 * The halves of the day that can be booked from a row. A doctor's morning and afternoon may be two rows with schedule
 * ids of their own, but the hospital answers with the numbers of both. So from one of several rows, only the halves
 * where it has numbers left can be booked.
 */
export function bookableHalvesOf(row: ScheduleRow, rows: ScheduleRow[]): HalfDay[] {
  const doctorRows = rowsOfDoctor(row, rows)
  return doctorRows.length > 1 && doctorRows.some(freeSlotCountOf) ? freeHalvesOf(row) : ['上午', '下午']
}

/** Tells a doctor's morning from the afternoon where these are two rows. */
export const halfTagOf = (row: ScheduleRow, rows: ScheduleRow[]): HalfDay | undefined =>
  rowsOfDoctor(row, rows).length > 1
    ? [freeHalvesOf(row), clinicHalvesOf(row)].find(halves => halves.length === 1)?.[0]
    : undefined

/**
 * The slots in these halves of the day. A shift that begins before noon belongs to the morning until its end, unless it is
 * the only one of the day.
 */
export function slotsInHalves(freeSlots: FreeSlot[], halves: HalfDay[]): FreeSlot[] {
  const beginsBeforeNoon = ({ JIUZHENSJ }: FreeSlot) => parseInt(asText(JIUZHENSJ)) < 12
  const isInMorningShift = ({ GUAHAOBC }: FreeSlot) =>
    !equals(GUAHAOBC, '', 0) &&
    freeSlots.some(slot => !equals(slot.GUAHAOBC, GUAHAOBC)) &&
    freeSlots.some(slot => equals(slot.GUAHAOBC, GUAHAOBC) && beginsBeforeNoon(slot))
  return freeSlots.filter(slot =>
    halves.includes(beginsBeforeNoon(slot) || isInMorningShift(slot) ? '上午' : '下午')
  )
}

/** The whole fee in yuan, rounded to the fen. */
export const totalFeeOf = (fee: ServiceValue, surcharge: ServiceValue) =>
  Number(((asNumber(fee) ?? 0) + (asNumber(surcharge) ?? 0)).toFixed(2))

export const doctorText = ({ YISHENGXM, YISHENGZC }: ScheduleRow) =>
  YISHENGXM && YISHENGZC ? `${YISHENGXM}(${YISHENGZC})` : asText(YISHENGXM || YISHENGZC)

export interface FreeSlotGroup {
  /** Differs even between groups with the same time. */
  id: string
  timeRange: string
  slots: FreeSlot[]
}

/** Groups consecutive slots with the same time, without those that began before the present minute. */
export function groupUpcomingSlots(freeSlots: FreeSlot[], now = new Date()): FreeSlotGroup[] {
  const currentMinute = new Date(now).setSeconds(0, 0)
  const groups: FreeSlotGroup[] = []
  for (const slot of freeSlots) {
    const timeRange = asText(slot.JIUZHENSJ)
    if (!timeRange || strToDate(`${slot.RIQI} ${timeRange}`).getTime() < currentMinute) continue
    if (!equals(groups.at(-1)?.timeRange, timeRange)) {
      const sameTimeCount = groups.filter(group => group.timeRange === timeRange).length
      groups.push({ id: `${timeRange} ${sameTimeCount}`, timeRange, slots: [] })
    }
    groups.at(-1)!.slots.push(slot)
  }
  return groups
}

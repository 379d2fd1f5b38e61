import { strToDate } from '@/script/dates'
import { asNumber, asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { FreeSlot, ScheduleRow } from '@/script/rows/booking'

export const freeSlotCountOf = ({
  SHANGWUHYSYS,
  XIAWUHYSYS
}: Pick<ScheduleRow, 'SHANGWUHYSYS' | 'XIAWUHYSYS'>) =>
  Math.max(0, asNumber(SHANGWUHYSYS) ?? 0) + Math.max(0, asNumber(XIAWUHYSYS) ?? 0)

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

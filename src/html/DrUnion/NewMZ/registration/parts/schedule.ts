import { strToDate } from '@/script/dates'
import { asNumber, asText, is, type Loose } from '@/script/loose'
import type { FreeNumber, ScheduleRow } from '@/script/rows/booking'

export const numbersLeft = ({ SHANGWUHYSYS, XIAWUHYSYS }: Pick<ScheduleRow, 'SHANGWUHYSYS' | 'XIAWUHYSYS'>) =>
  Math.max(0, asNumber(SHANGWUHYSYS) ?? 0) + Math.max(0, asNumber(XIAWUHYSYS) ?? 0)

/** The whole fee in yuan, rounded to the fen. */
export const feeOf = (fee: Loose, surcharge: Loose) =>
  Number(((asNumber(fee) ?? 0) + (asNumber(surcharge) ?? 0)).toFixed(2))

export const nameLine = ({ YISHENGXM, YISHENGZC }: ScheduleRow) =>
  YISHENGXM && YISHENGZC ? `${YISHENGXM}(${YISHENGZC})` : asText(YISHENGXM || YISHENGZC)

export interface Slot {
  /** Differs even between slots with the same time. */
  id: string
  time: string
  numbers: FreeNumber[]
}

/** Groups consecutive numbers with the same time into slots, without those that began before the present minute. */
export function slotsFromNow(numbers: FreeNumber[], now = new Date()): Slot[] {
  const minute = new Date(now).setSeconds(0, 0)
  const slots: Slot[] = []
  for (const number of numbers) {
    const time = asText(number.JIUZHENSJ)
    if (!time || strToDate(`${number.RIQI} ${time}`).getTime() < minute) continue
    if (!is(slots.at(-1)?.time, time)) {
      const before = slots.filter(slot => slot.time === time).length
      slots.push({ id: `${time} ${before}`, time, numbers: [] })
    }
    slots.at(-1)!.numbers.push(number)
  }
  return slots
}

import { expect, test } from 'vitest'
import type { FreeSlot } from '@/script/rows/booking'
import { totalFeeOf, freeSlotCountOf, groupUpcomingSlots } from './schedule'

test('half a day without a clinic adds no numbers', () => {
  expect(freeSlotCountOf({ SHANGWUHYSYS: '-1', XIAWUHYSYS: '3' })).toBe(3)
  expect(freeSlotCountOf({ SHANGWUHYSYS: 2, XIAWUHYSYS: null })).toBe(2)
})

test('fees add up to the fen', () => {
  expect([totalFeeOf('10', '2'), totalFeeOf('10.1', 0.2), totalFeeOf(10, null)]).toEqual([12, 10.3, 10])
})

test('slots are runs of one time, from the present minute on', () => {
  const times = ['09:29-10:00', '09:30-10:00', '09:30-10:00', null, '14:00-14:30', '09:30-10:00']
  const freeSlots = times.map(
    (JIUZHENSJ, GUAHAOXH) => ({ JIUZHENSJ, GUAHAOXH, RIQI: '2025-03-05' }) as FreeSlot
  )
  const slotNumbersAt = (now: Date) =>
    groupUpcomingSlots(freeSlots, now).map(group => group.slots.map(freeSlot => freeSlot.GUAHAOXH))
  expect(slotNumbersAt(new Date(2025, 2, 5, 9, 30, 59))).toEqual([[1, 2], [4], [5]])
  expect(slotNumbersAt(new Date(2025, 2, 4, 23))).toEqual([[0], [1, 2], [4], [5]])
  expect(slotNumbersAt(new Date(2025, 2, 5, 14, 1))).toEqual([])
})

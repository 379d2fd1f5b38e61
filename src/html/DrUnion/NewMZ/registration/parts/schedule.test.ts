import { expect, test } from 'vitest'
import type { FreeSlot, ScheduleRow } from '@/script/rows/booking'
import {
  bookableHalvesOf,
  totalFeeOf,
  freeSlotCountOf,
  groupUpcomingSlots,
  halfTagOf,
  slotsInHalves
} from './schedule'

test('half a day without a clinic adds no numbers', () => {
  expect(freeSlotCountOf({ SHANGWUHYSYS: '-1', XIAWUHYSYS: '3' })).toBe(3)
  expect(freeSlotCountOf({ SHANGWUHYSYS: 2, XIAWUHYSYS: null })).toBe(2)
})

test.each([
  ['5/-1 -1/3', ['上午', '下午'], ['上午', '下午']],
  ['0/-1 -1/3', ['', '下午'], ['上午', '下午']],
  ['0/0 0/3', ['', '下午'], [undefined, '下午']],
  ['0/-1 -1/0', ['上午下午', '上午下午'], ['上午', '下午']],
  ['5/3 5/3', ['上午下午', '上午下午'], [undefined, undefined]],
  ['5/-1', ['上午下午'], [undefined]]
])('with %s numbers left in one doctor’s rows, they lead to %j', (counts, expectedHalves, expectedTags) => {
  const doctorRows = counts.split(' ').map(text => {
    const [SHANGWUHYSYS, XIAWUHYSYS] = text.split('/')
    return { YISHENGDM: 7, SHANGWUHYSYS, XIAWUHYSYS } as ScheduleRow
  })
  const rows = [{ YISHENGDM: 8, SHANGWUHYSYS: 9, XIAWUHYSYS: 0 } as ScheduleRow, ...doctorRows]
  expect(doctorRows.map(row => bookableHalvesOf(row, rows).join(''))).toEqual(expectedHalves)
  expect(doctorRows.map(row => halfTagOf(row, rows))).toEqual(expectedTags)
})

test('a morning shift ends after noon; without shifts, noon divides the day', () => {
  const slotsOf = (shifts: (number | string | null)[]) =>
    ['8:00-8:30', '12:00-12:30', '13:30-14:00'].map(
      (JIUZHENSJ, index) => ({ JIUZHENSJ, GUAHAOBC: shifts[index] }) as FreeSlot
    )
  const afternoonTimesOf = (freeSlots: FreeSlot[]) =>
    slotsInHalves(freeSlots, ['下午']).map(({ JIUZHENSJ }) => JIUZHENSJ)
  expect(afternoonTimesOf(slotsOf([1, '1', 2]))).toEqual(['13:30-14:00'])
  for (const shifts of [
    [0, '0', null],
    [1, 1, 1]
  ])
    expect(afternoonTimesOf(slotsOf(shifts))).toEqual(['12:00-12:30', '13:30-14:00'])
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

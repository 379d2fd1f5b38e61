import { expect, test } from 'vitest'
import type { FreeNumber } from '@/script/rows/booking'
import { feeOf, numbersLeft, slotsFromNow } from './schedule'

test('half a day without a clinic adds no numbers', () => {
  expect(numbersLeft({ SHANGWUHYSYS: '-1', XIAWUHYSYS: '3' })).toBe(3)
  expect(numbersLeft({ SHANGWUHYSYS: 2, XIAWUHYSYS: null })).toBe(2)
})

test('fees add up to the fen', () => {
  expect([feeOf('10', '2'), feeOf('10.1', 0.2), feeOf(10, null)]).toEqual([12, 10.3, 10])
})

test('slots are runs of one time, from the present minute on', () => {
  const times = ['09:29-10:00', '09:30-10:00', '09:30-10:00', null, '14:00-14:30', '09:30-10:00']
  const numbers = times.map(
    (JIUZHENSJ, GUAHAOXH) => ({ JIUZHENSJ, GUAHAOXH, RIQI: '2025-03-05' }) as FreeNumber
  )
  const openAt = (now: Date) => slotsFromNow(numbers, now).map(slot => slot.numbers.map(one => one.GUAHAOXH))
  expect(openAt(new Date(2025, 2, 5, 9, 30, 59))).toEqual([[1, 2], [4], [5]])
  expect(openAt(new Date(2025, 2, 4, 23))).toEqual([[0], [1, 2], [4], [5]])
  expect(openAt(new Date(2025, 2, 5, 14, 1))).toEqual([])
})

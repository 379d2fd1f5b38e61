import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dayWord, yearHeading } from './timeline'

beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 0, 1, 9) }))
afterEach(() => vi.useRealTimers())

test('a year stands above its first row, this year never', () => {
  const years = ['2026', '2026', '2025', '2025', '2024']
  expect(years.map((year, i) => yearHeading(year, years[i - 1]))).toEqual(['', '', '2025', '', '2024'])
  expect(yearHeading(2025)).toBe('2025')
})

test('today and yesterday by date, or by month and day alone', () => {
  const dates = ['2026-01-01', '2025-12-31', '2025-01-01', '01-01', '12-31', '12-30', '']
  expect(dates.map(dayWord)).toEqual(['今天', '昨天', '', '今天', '昨天', '', ''])
})

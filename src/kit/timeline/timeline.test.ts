import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { computed } from 'vue'
import { today } from '@/shell/system'
import { relativeDayOf, freshnessOf, yearHeading } from './timeline'

beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 0, 1, 9) }))
afterEach(() => vi.useRealTimers())

test('a year is a heading where it changes, and the current year only below another one', () => {
  const years = ['2026', '2026', '2025', '2025', '2026', '2024']
  const headings = ['', '', '2025', '', '2026', '2024']
  expect(years.map((year, i) => yearHeading(year, years[i - 1]))).toEqual(headings)
  expect(yearHeading(2025)).toBe('2025')
})

test('today and yesterday are recognised by date, or by month and day alone', () => {
  const dates = ['2026-01-01', '2025-12-31', '2025-01-01', '01-01', '12-31', '12-30', '']
  expect(dates.map(relativeDayOf)).toEqual(['今天', '昨天', '', '今天', '昨天', '', ''])
})

test('a row marked as today is marked as yesterday once the day has changed', () => {
  const word = computed(() => relativeDayOf('2026-01-01'))
  expect(word.value).toBe('今天')
  vi.setSystemTime(new Date(2026, 0, 2, 7))
  today.value = new Date().toDateString()
  expect(word.value).toBe('昨天')
})

test.each([
  ['2024-03-01', 'today'],
  ['03-01', 'today'],
  ['2024-02-29', 'recent'],
  ['02-28', 'recent'],
  ['2024-02-27', ''],
  ['2023-03-01', ''],
  ['', '']
])('on the first of March a report of "%s" is "%s"', (date, fresh) => {
  vi.useFakeTimers({ now: new Date(2024, 2, 1, 8) })
  expect(freshnessOf(date)).toBe(fresh)
})

import { afterEach, expect, test, vi } from 'vitest'
import { freshness } from './labDates'

afterEach(() => void vi.useRealTimers())

test.each([
  ['2024-03-01', 'today'],
  ['2024-02-29', 'recent'],
  ['2024-02-28', 'recent'],
  ['2024-02-27', ''],
  ['2023-03-01', '']
])('on the first of March a report of %s is "%s"', (date, fresh) => {
  vi.useFakeTimers({ now: new Date(2024, 2, 1, 8) })
  expect(freshness(date)).toBe(fresh)
})

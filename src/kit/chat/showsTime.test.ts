import { expect, test } from 'vitest'
import { showsTime } from './showsTime'

const timeAt = (minute: number) => new Date(2026, 2, 2, 10, minute)

test('a time shows at the start and after a longer pause', () => {
  const times = [timeAt(0), timeAt(20), timeAt(45), timeAt(71), timeAt(60)]
  const shown = times.map((time, position) => showsTime(time, times[position - 1], 25))
  expect(shown).toEqual([true, false, false, true, false])
})

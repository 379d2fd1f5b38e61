import { expect, test } from 'vitest'
import { showsTime } from './showsTime'

const at = (minute: number) => new Date(2026, 2, 2, 10, minute)

test('a time shows at the start and after a longer pause', () => {
  const times = [at(0), at(20), at(45), at(71), at(60)]
  const shown = times.map((time, position) => showsTime(time, times[position - 1], 25))
  expect(shown).toEqual([true, false, false, true, false])
})

import { expect, test } from 'vitest'
import { withDefaults } from './treatment'

test.each([
  [null, '1'],
  [0, '1'],
  ['2', '2']
])('a catalogue quantity of %j is ordered as %j', (ShuLiang, ordered) => {
  expect(withDefaults({ ShuLiang, KeShiID: 3 }).ShuLiang).toBe(ordered)
})

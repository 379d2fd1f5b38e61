import { expect, test } from 'vitest'
import { partyAddress } from './partyAddress'

test('the staff number for the party site is padded to whole blocks and holds for one day', () => {
  const value = (number: string, day: number) =>
    partyAddress('general', number, new Date(2026, 0, day)).split('=')[1]
  expect(value('1'.repeat(15), 1)).toMatch(/^[\da-f]{32}$/)
  expect(value('1'.repeat(16), 1)).toMatch(/^[\da-f]{64}$/)
  expect(value('1003', 1)).not.toBe(value('1003', 2))
})

import { expect, test } from 'vitest'
import { buildPartyAddress } from './partyAddress'

test('the staff number for the party site is padded to whole blocks and holds for one day', () => {
  const encryptedNumber = (staffNumber: string, day: number) =>
    buildPartyAddress('general', staffNumber, new Date(2026, 0, day)).split('=')[1]
  expect(encryptedNumber('1'.repeat(15), 1)).toMatch(/^[\da-f]{32}$/)
  expect(encryptedNumber('1'.repeat(16), 1)).toMatch(/^[\da-f]{64}$/)
  expect(encryptedNumber('1003', 1)).not.toBe(encryptedNumber('1003', 2))
})

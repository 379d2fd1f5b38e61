import { expect, test } from 'vitest'
import { lookUpIdentity } from './identity'

test.each([
  ['99010119500101007X', '99010119500101007X'],
  ['99010119500101007x', '99010119500101007x'],
  ['nobody', '99010119500101007X']
])('a number that the hospital has stored as %s is used as %s', async (storedNumber, spelling) => {
  const loadRows = async (number: string) => (number === storedNumber ? [{}] : [])
  expect((await lookUpIdentity('99010119500101007X', loadRows)).spelling).toBe(spelling)
})

test('a hospital that refuses a small x has said with the first answer that it knows nobody', async () => {
  const loadRows = async (number: string) => (number.endsWith('X') ? [] : undefined)
  expect((await lookUpIdentity('99010119500101007X', loadRows)).rows).toEqual([])
})

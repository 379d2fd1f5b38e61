import { expect, test } from 'vitest'
import { aesStr } from './aesStr'
import { settings } from './settings'

// The digits come from `openssl enc -aes-128-cbc`.
test.each([
  ['1001', '9657359a128be05458dde25f7cbc7077'],
  ['欧阳司马上官', '4be360f53bb29d8b7cda118fd997941dc6663342566f4baf7692ee9a8e262546']
])('%s is encrypted for an embedded page', (text, digits) => {
  Object.assign(settings, { embeddedKey: 'abcdefghijklmnop', embeddedVector: '0123456789012345' })
  expect(aesStr(text)).toBe(digits)
})

import { expect, test } from 'vitest'
import { sm4 } from 'sm-crypto-v2'
import { decrypt, encrypt } from './sm4'

test('the cipher is the published one', () => {
  const block = '0123456789abcdeffedcba9876543210'
  expect(sm4.encrypt(Buffer.from(block, 'hex'), block, { padding: 'none' })).toBe(
    '681edf34d206965e86b3e94f536e4246'
  )
})

test.each(['王芳', '1234567890123456', '血红蛋白 132 g/L，参考值 115-150', 'a'])('%s comes back', text => {
  expect(encrypt(text)).toMatch(/^[0-9a-f]+$/)
  expect(decrypt(encrypt(text))).toBe(text)
})

test.each(['', '血红蛋白', '10086', 'd41d8cd98f00b204e9800998ecf8427e', null, undefined, 12])(
  'the plain value %j stays as it is',
  value => expect(decrypt(value)).toBe(value)
)

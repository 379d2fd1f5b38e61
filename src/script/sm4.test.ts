import { createDecipheriv } from 'node:crypto'
import { expect, test } from 'vitest'
import { sampleFieldKey } from '../../config/sample'
import { decrypt, encrypt } from './sm4'

test('another implementation of the cipher can decrypt a text', () => {
  const decipher = createDecipheriv('sm4-ecb', sampleFieldKey, null)
  expect(decipher.update(encrypt('血红蛋白 132 g/L'), 'hex', 'utf8') + decipher.final('utf8')).toBe(
    '血红蛋白 132 g/L'
  )
})

test.each(['王芳', '1234567890123456', '血红蛋白 132 g/L，参考值 115-150', 'a'])(
  '%s is the same after encryption and decryption',
  text => {
    expect(encrypt(text)).toMatch(/^[0-9a-f]+$/)
    expect(decrypt(encrypt(text))).toBe(text)
    expect(decrypt(encrypt(text).toUpperCase())).toBe(text)
  }
)

const identifiers = ['10086', 'd41d8cd98f00b204e9800998ecf8427e', 'AF54A1021073412825795C899A4A7F67']
test.each(['', '血红蛋白', ...identifiers, null, undefined, 12])('the plain value %j stays as it is', value =>
  expect(decrypt(value)).toBe(value)
)

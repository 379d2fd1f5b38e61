import { expect, test } from 'vitest'
import { parseJson } from './json'

test.each([
  [
    '{"studyPk":[1234567890123456789, -12345678901234567 ]}',
    { studyPk: ['1234567890123456789', '-12345678901234567'] }
  ],
  ['1234567890123456789', '1234567890123456789'],
  ['[12345678901234567.0, 12.0]', ['12345678901234567', 12]],
  ['{"id":1234567890123456,"part":0.1234567890123456}', { id: 1234567890123456, part: 0.1234567890123456 }],
  ['["卡号:1234567890123456789,\\"12345678901234567\\""]', ['卡号:1234567890123456789,"12345678901234567"']]
])('%s keeps all its digits', (text, content) => {
  expect(parseJson(text)).toEqual(content)
})

test('a long message that was cut is refused at once', () => {
  const namesJson = JSON.stringify(JSON.stringify(Array(20_000).fill('头孢')))
  const start = Date.now()
  expect(() => parseJson(`[12345678901234567,${namesJson.slice(0, -1)}`)).toThrow()
  expect(Date.now() - start).toBeLessThan(1000)
})

import { expect, test } from 'vitest'
import { equals, type ServiceValue } from './serviceValue'

test.each<[ServiceValue, ServiceValue, boolean]>([
  ['1 ', 1, true],
  [' ', '', true],
  [null, '  ', true],
  ['已确认  ', '已确认', true],
  ['1 2', 12, false],
  [' ', 0, false]
])('%j equals %j: %s', (value, code, expected) => {
  expect(equals(value, code)).toBe(expected)
  expect(equals(code, value)).toBe(expected)
})

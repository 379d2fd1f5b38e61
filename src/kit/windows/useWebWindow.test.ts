import { expect, test } from 'vitest'
import { addressWithQuery } from './useWebWindow'

test.each([
  [
    'https://a.cn/x',
    { name: '王明 & 李', t: undefined },
    'https://a.cn/x?name=%E7%8E%8B%E6%98%8E%20%26%20%E6%9D%8E&t='
  ],
  ['https://a.cn/x?id=1', { t: 0.5 }, 'https://a.cn/x?id=1&t=0.5'],
  ['https://a.cn/dist/?v=2#/Drgs', { token: 'a/b' }, 'https://a.cn/dist/?v=2#/Drgs?token=a%2Fb'],
  ['https://a.cn/x', {}, 'https://a.cn/x']
])('%s with %o', (base, values, address) => {
  expect(addressWithQuery(base, values)).toBe(address)
})

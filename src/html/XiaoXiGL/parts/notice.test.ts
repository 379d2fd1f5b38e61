import { expect, test } from 'vitest'
import { getMoBanXX } from './notice'

test('the reminder writes month and day without a leading zero', () => {
  expect(getMoBanXX(new Date(2025, 2, 5))).toBe('请于2025年3月5日前往本院内科复诊。请及时挂号！')
})

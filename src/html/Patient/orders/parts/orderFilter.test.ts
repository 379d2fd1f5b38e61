import { expect, test } from 'vitest'
import { allFilterOptions, toInitialEntries, toFilteredEntries, type OrderEntry } from './orderFilter'

const createOrder = (YiZhuMC: string, YiZhuZH: number, YiZhuLB: string, TingZhiQK = '未停') => ({
  YiZhuMC,
  YiZhuZH,
  YiZhuLB,
  TingZhiQK
})
const orders = [
  createOrder('盐水', 1, '药品'),
  createOrder('头孢', 1, '药品'),
  createOrder('输液', 1, '诊疗'),
  createOrder('糖水', 2, '药品', '已停'),
  createOrder('钾', 2, '药品', '已停')
]
const describeEntries = (entries: OrderEntry[]) =>
  entries.map(entry => entry.order.YiZhuMC + (entry.mark ?? '')).join(' ')
const runningFilter = { ...allFilterOptions, yiTingWt: ['未停'] }

test('orders that were hidden at first come back without brackets', () => {
  expect(describeEntries(toInitialEntries(orders, '长期', runningFilter))).toBe(
    '盐水top 头孢middle 输液bottom'
  )
  expect(
    describeEntries(toFilteredEntries(orders, runningFilter, { ...allFilterOptions, yiTingWt: ['已停'] }))
  ).toBe('糖水 钾')
})

test('an order of an unknown category shows under any; one of an unknown stop state runs until its stop time', () => {
  const incompleteOrders = [
    { YiZhuMC: '吗啡泵', TingZhiQK: '预停' },
    { YiZhuMC: '禁食', YiZhuLB: '膳食', TingZhiSJ: '2026-03-01 08:00' }
  ]
  expect(describeEntries(toInitialEntries(incompleteOrders, '长期', runningFilter))).toBe('吗啡泵')
  expect(
    describeEntries(toInitialEntries(incompleteOrders, '长期', { yaoPinZl: ['诊疗'], yiTingWt: ['已停'] }))
  ).toBe('禁食')
  expect(
    describeEntries(toInitialEntries(incompleteOrders, '长期', { ...allFilterOptions, yaoPinZl: [] }))
  ).toBe('')
})

test('a bracket ends with the category that is shown', () => {
  expect(
    describeEntries(toFilteredEntries(orders, allFilterOptions, { ...runningFilter, yaoPinZl: ['药品'] }))
  ).toBe('盐水top 头孢bottom')
})

test('temporary orders show their stop only after a change of the filter', () => {
  expect(toInitialEntries(orders, '临时', allFilterOptions)[3].showsStop).toBe(false)
  expect(toFilteredEntries(orders, allFilterOptions, allFilterOptions)[3].showsStop).toBe(true)
})

import { expect, test } from 'vitest'
import { allTypes, firstDrawing, redrawing, type OrderEntry } from './orderFilter'

const order = (YiZhuMC: string, YiZhuZH: number, YiZhuLB: string, TingZhiQK = '未停') => ({
  YiZhuMC,
  YiZhuZH,
  YiZhuLB,
  TingZhiQK
})
const orders = [
  order('盐水', 1, '药品'),
  order('头孢', 1, '药品'),
  order('输液', 1, '诊疗'),
  order('糖水', 2, '药品', '已停'),
  order('钾', 2, '药品', '已停')
]
const drawn = (entries: OrderEntry[]) => entries.map(one => one.order.YiZhuMC + (one.mark ?? '')).join(' ')
const running = { ...allTypes, yiTingWt: ['未停'] }

test('orders that were hidden at first come back without brackets', () => {
  expect(drawn(firstDrawing(orders, '长期', running))).toBe('盐水top 头孢middle 输液bottom')
  expect(drawn(redrawing(orders, running, { ...allTypes, yiTingWt: ['已停'] }))).toBe('糖水 钾')
})

test('an order of an unknown category shows under any; one of an unknown stop state runs until its stop time', () => {
  const bare = [
    { YiZhuMC: '吗啡泵', TingZhiQK: '预停' },
    { YiZhuMC: '禁食', YiZhuLB: '膳食', TingZhiSJ: '2026-03-01 08:00' }
  ]
  expect(drawn(firstDrawing(bare, '长期', running))).toBe('吗啡泵')
  expect(drawn(firstDrawing(bare, '长期', { yaoPinZl: ['诊疗'], yiTingWt: ['已停'] }))).toBe('禁食')
  expect(drawn(firstDrawing(bare, '长期', { ...allTypes, yaoPinZl: [] }))).toBe('')
})

test('a bracket ends with the category that is shown', () => {
  expect(drawn(redrawing(orders, allTypes, { ...running, yaoPinZl: ['药品'] }))).toBe('盐水top 头孢bottom')
})

test('temporary orders show their stop only after a change of the filter', () => {
  expect(firstDrawing(orders, '临时', allTypes)[3].showsStop).toBe(false)
  expect(redrawing(orders, allTypes, allTypes)[3].showsStop).toBe(true)
})

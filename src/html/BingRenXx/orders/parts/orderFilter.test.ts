import { expect, test } from 'vitest'
import { filterOrders, type OrderFilter } from './orderFilter'

const orders = [
  { YiZhuMC: 'a', YiZhuZH: 7, YiZhuLB: '药品', TingZhiQK: '未停' },
  { YiZhuMC: 'b', YiZhuZH: '7', YiZhuLB: '药品', TingZhiQK: '已停' },
  { YiZhuMC: 'c', YiZhuZH: 7, YiZhuLB: '药品', TingZhiQK: '未停' },
  { YiZhuMC: 'd', YiZhuZH: '', YiZhuLB: '诊疗', TingZhiQK: '未停' },
  { YiZhuMC: 'e', YiZhuZH: null, YiZhuLB: '诊疗', TingZhiQK: '已停' }
]

test.each<[OrderFilter['category'], OrderFilter['stopState'], string]>([
  ['药品诊疗', '未/已停', 'a top,b middle,c bottom,d,e'],
  ['药品', '未停', 'a top,c bottom'],
  ['诊疗', '已停', 'e']
])('%s, %s', (category, stopState, expected) => {
  const visibleOrders = filterOrders(orders, { category, stopState })
  expect(visibleOrders.map(({ YiZhuMC, mark = '' }) => `${YiZhuMC} ${mark}`.trim()).join()).toBe(expected)
})

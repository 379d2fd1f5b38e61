import { beforeEach, expect, test } from 'vitest'
import type { DoctorProfileRecord, WorkloadRow } from '@/script/rows/me'
import { storage } from '@/shell/storage'
import { cardOf, starFillsOf, workloadOf } from './profileCard'

const doctor: Partial<DoctorProfileRecord> = { XingMing: '欧阳明月', ZhiWu: '科主任', ZhiGongLB: '医生' }
const hospitalParameters = { 启用医生简介擅长: '1', 启用医生工作量分析: 1 }
beforeEach(() => storage.set('YiYuanDZCS', JSON.stringify(hospitalParameters)))

test('post and title follow the name where there are any; the number is masked', () => {
  const card = cardOf({ ...doctor, ZhiCheng: '主任医师', ShouJiHao: '13812345678' })
  expect(card).toMatchObject({
    XingMing: '欧阳明月_科主任_主任医师',
    TouXiangXM: '明月',
    ShouJiHao: '138****5678'
  })
  expect(cardOf({ XingMing: '林', ZhiWu: '', ZhiCheng: null })).toMatchObject({
    XingMing: '林',
    TouXiangXM: '林',
    ShouJiHao: ''
  })
})

test('introduction and workload are for doctors of hospitals that show them', () => {
  expect(cardOf(doctor)).toMatchObject({ gzl: 1, jjsc: 1 })
  expect(cardOf({ ...doctor, ZhiGongLB: '护士' })).toMatchObject({ gzl: 0, jjsc: 0 })
  storage.remove('YiYuanDZCS')
  expect(cardOf(doctor)).toMatchObject({ gzl: 0, jjsc: 0 })
})

const monthRow: WorkloadRow = {
  MenZhenRS: 40,
  ZhuYuanRS: 0,
  MenZhenSR: 5000,
  ZhuYuanSR: 0,
  ShouShuLS: null,
  MenZhenJCSR: null,
  ZhuYuanJCSR: null
}

test.each([
  [10000, '10000元'],
  ['10001.5', '1.00万元'],
  [234567, '23.46万元'],
  ['234,567.00', '23.46万元'],
  ['', '暂无']
])('an income of %s shows as %s', (MenZhenSR, expectedText) => {
  expect(workloadOf({ ...monthRow, MenZhenSR }).MenZhenSR).toBe(expectedText)
})

test('averages are worked out unless the hospital gives them; nothing is divided by no patients', () => {
  expect(workloadOf(monthRow)).toMatchObject({
    MenZhenJCSR: '125.00元',
    ZhuYuanJCSR: '暂无',
    ShouShuLS: '暂无'
  })
  const row = { ...monthRow, MenZhenJCSR: 0, ZhuYuanRS: 2, ZhuYuanSR: 30000 }
  expect(workloadOf(row)).toMatchObject({ MenZhenJCSR: '0元', ZhuYuanJCSR: '1.50万元' })
})

test.each([
  [5, [1, 1, 1, 1, 1]],
  ['4.5', [1, 1, 1, 1, 0.5]],
  [0, [0, 0, 0, 0, 0]],
  [null, []]
])('a rating of %s fills the stars %s', (rating, expectedFills) => {
  expect(starFillsOf(rating)).toEqual(expectedFills)
})

import { expect, test } from 'vitest'
import type { AntibioticRequest } from '@/script/rows/antibiotics'
import { stateAtLevel, sectionsOf, type ApprovalVariant } from './approval'

const createRequest = (fields: Partial<AntibioticRequest>) => fields as AntibioticRequest

test.each([
  ['10', 4, '0'],
  ['10', '3', '1'],
  ['12', 1, '2'],
  [1, 2, '0'],
  ['01 ', '2 ', '0'],
  ['10', undefined, undefined],
  ['0', 3, undefined]
])('two levels in state %j, seen in role %j: %j', (ShenPiZT, ZhuanJiaBZ, state) => {
  expect(stateAtLevel(createRequest({ ShenPiZT, ZhuanJiaBZ }), 'twoLevels')).toBe(state)
})

test('a request without a state does not count as refused', () => {
  expect([null, '9'].map(ShenPiZT => stateAtLevel(createRequest({ ShenPiZT }), 'plain'))).toEqual([
    undefined,
    '9'
  ])
})

test.each<[ApprovalVariant, Partial<AntibioticRequest>, string]>([
  ['plain', { ShenPiZT: 2 }, '申请信息 审批信息'],
  ['plain', { ShenPiZT: '9' }, '申请信息'],
  ['twoLevels', { ShenQingLX: '0', ShenPiZT: '10' }, '申请使用药物信息 科主任审批意见'],
  [
    'twoLevels',
    { ShenQingLX: 1, ShenPiZT: '12' },
    '申请使用药物信息 申请用药理由信息 诊治摘要信息 临床药师审批意见 专家审批意见'
  ]
])('%s %j shows %s', (variant, fields, headings) => {
  const shownHeadings = sectionsOf(createRequest(fields), variant).flatMap(({ heading }) => heading ?? [])
  expect(shownHeadings.join(' ')).toBe(headings)
})

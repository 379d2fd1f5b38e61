import { expect, test } from 'vitest'
import type { ReferralCaseRow } from '@/script/rows/referral'
import { toFormParams } from './referralCase'

test.each([null, undefined, '', 0, '0', false])('a case marked %j can be reviewed', ShiFouSH => {
  expect(toFormParams({ ShiFouSH } as ReferralCaseRow)).toMatchObject({
    ShiFouSH: 'null',
    zhuanZhenLX: 'down'
  })
})

test('a reviewed case keeps its mark and its direction', () => {
  const referral = { ShiFouSH: 1, ZhenDuan: '(上转病历)' } as ReferralCaseRow
  expect(toFormParams(referral)).toMatchObject({ ShiFouSH: '1', zhuanZhenLX: 'up' })
})

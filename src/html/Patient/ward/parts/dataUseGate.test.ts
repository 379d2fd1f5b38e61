import { beforeEach, expect, test } from 'vitest'
import { settings } from '@/script/settings'
import { storage } from '@/shell/storage'
import { applicationStateOf, needsDataApproval } from './dataUseGate'

beforeEach(() => {
  storage.set('CS_HospitalID', '0103')
  storage.set('ZhiGongID', '1003')
})

test.each([
  ['*', true],
  ['1003', true],
  ['1002, 1003', true],
  ['1002，1003', true],
  ['1002\n1003,', true],
  ['11003,10031', false],
  ['', false]
])('staff "%s" means %s for 1003', (staff, isMeant) => {
  settings.CS_ShuJuSPGongHao = { '0103': staff, '0004': '*' }
  expect(needsDataApproval()).toBe(isMeant)
})

test.each([
  [undefined, null],
  [null, null],
  ['', '0'],
  [0, '0'],
  ['1 ', '1']
])('an application with the state %j counts as %j', (ShenPiZT, state) => {
  expect(applicationStateOf({ ShenPiZT })).toBe(state)
})

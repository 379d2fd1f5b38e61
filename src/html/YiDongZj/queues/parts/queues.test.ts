import { beforeEach, expect, test } from 'vitest'
import { isSameAppointment, stateOf } from '@/kit/clinic/appointment'
import { storage } from '@/shell/storage'
import { findOutpatientTarget } from './outpatientTarget'
import { missingSettingText, onlineQueue, opensSelfReport, refillQueue } from './queues'

beforeEach(() => storage.keys().forEach(storage.remove))

test.each([
  ['0020', '0', '已预约', true, true],
  ['0020', '', '已预约', true, true],
  ['0020', 2, '接诊中', false, false],
  ['0020', '9', '', false, false],
  ['0020', null, '', false, false],
  ['2016', '4', '已完成', true, false]
])('at %s state %j reads %j', (hospitalId, DangQianZT, text, opensFromOnline, opensFromRefill) => {
  storage.set('CS_HospitalID', hospitalId)
  expect(stateOf({ DangQianZT }).text).toBe(text)
  expect([onlineQueue, refillQueue].map(queue => opensSelfReport(queue, { DangQianZT }))).toEqual([
    opensFromOnline,
    opensFromRefill
  ])
})

test.each([
  [{ YuYueJLUID: 7, GuaHaoID: '' }, { YuYueJLUID: '7', GuaHaoID: '9' }, true],
  [{ YuYueJLUID: null, GuaHaoID: 9 }, { YuYueJLUID: '', GuaHaoID: '9' }, true],
  [{ YuYueJLUID: '7', GuaHaoID: '9' }, { YuYueJLUID: '', GuaHaoID: '7' }, false],
  [{ YuYueJLUID: null, GuaHaoID: 0 }, { YuYueJLUID: null, GuaHaoID: 0 }, false],
  [{}, {}, false]
])('%j and %j are one visit: %j', (one, other, isSame) => {
  expect(isSameAppointment(one, other)).toBe(isSame)
})

test.each([
  ['true', { KeShiID: '', YiShengQMZT: '2' }, '未设置坐诊科室'],
  ['true', { KeShiID: 7, YiShengQMZT: null }, '未设置医生签名'],
  ['true', { KeShiID: 7, YiShengQMZT: '-1' }, undefined],
  ['true', { KeShiID: 7, YiShengQMZT: 0 }, undefined],
  ['false', { KeShiID: 7 }, undefined]
])('signing %s, settings %j', (signing, settings, missingText) => {
  storage.set('CS_YDZJ_QIANMING', signing)
  expect(missingSettingText(settings)?.split(',')[0]).toBe(missingText)
})

test.each([
  ['0020', 1, ['visitRecord', undefined]],
  ['0020', '2', ['allianceRecord', 'allianceRecord']],
  ['7002', 2, ['allianceRecord', undefined]],
  ['0020', undefined, [undefined, undefined]]
])(
  'at %s with clinic mode %s outpatients of today and booked ones open %j',
  (hospitalId, 云门诊, targets) => {
    storage.set('CS_HospitalID', hospitalId)
    storage.set('YiYuanDZCS', JSON.stringify({ 云门诊 }))
    expect([false, true].map(findOutpatientTarget)).toEqual(targets)
  }
)

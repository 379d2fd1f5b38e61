import { expect, test } from 'vitest'
import { storage } from '@/shell/storage'
import { checkChat } from './buttons'

test.each([
  ['0020', false, { OpenID: '', DangQianZT: '0' }, '电话 接诊 拒绝 完成'],
  ['2016', true, { OpenID: 'a', DangQianZT: '0' }, '拒绝 接诊 聊天 电话'],
  ['2016', false, { OpenID: 'a', DangQianZT: '' }, '接诊 拒绝'],
  ['2016', false, { OpenID: '', DangQianZT: 2 }, '聊天 电话 完成'],
  ['2016', false, { OpenID: 'a', DangQianZT: '4' }, '聊天历史 电话'],
  ['2016', false, { OpenID: 'a', DangQianZT: '3' }, '']
])('at %s, refill %s, %j', (hospitalId, isRefill, appointment, buttons) => {
  storage.set('CS_HospitalID', hospitalId)
  expect(checkChat(appointment, isRefill).join(' ')).toBe(buttons)
})

import { expect, test } from 'vitest'
import { accounts, startApp } from '../../../../test/app'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

const record = {
  INFECTED_TIME: '/Date(1709600000000)/',
  INFECTED_PART: '泌尿道',
  STATE: '干预',
  REPORT_CONTENT: null,
  MESSAGE: '请落实接触隔离'
}
const labels = () => [...document.querySelectorAll('.field')].map(field => field.textContent)

test('the patient is asked for by the bare id; a feedback stands alone', async () => {
  await hospital.answer('GetZhuYuanBRYGXXList', [record], 2)
  open('html/Patient/InPatientYuanGan_win', { BingRenID: '2601001', YuanGanBZ: '干预' })
  await expect.poll(labels).toEqual(['反馈信息请落实接触隔离'])
  expect(await hospital.calls('GetZhuYuanBRYGXXList')).toEqual(['2601001'])

  open('html/Patient/InPatientYuanGan_win', { BingRenID: '2601001', YuanGanBZ: '确认' })
  await expect.poll(labels).toHaveLength(7)
  expect(labels()).toContain('感染时间2024-03-05')
  expect(labels()).toContain('临床诊断状态待处理')
})

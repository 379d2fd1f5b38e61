import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { session } from '@/script/session'
import { windows } from '@/shell/windows'
import { accounts, startApp } from './app'
import { buttonWith, tab } from './screen'

const { hospital, signInByHand, start } = await startApp()

const title = () => screen.getByRole('heading', { level: 1 })
const trend = () => screen.getByRole('dialog', { name: '检验趋势图' })

/** Opens a patient of the list and compares the number of the record with that in the list. */
async function openPatient(name: string) {
  const patient = buttonWith(new RegExp(`^${name} `))
  await expect.element(patient).toBeVisible()
  const [number] = /\d{8}/.exec(patient.element().parentElement!.textContent)!
  await patient.click()
  await title().getByRole('button').click()
  await expect.element(screen.getByRole('definition').filter({ hasText: number })).toBeVisible()
  await title().getByRole('button').click()
}

/** Goes back once the previous window has gone. */
async function goBack() {
  await expect.poll(() => document.querySelectorAll('.window').length).toBe(windows.length)
  await buttonWith('返回').click()
}

/** Opens the newest report of this name and the trend of one of its values. */
async function lookAt(report: string, item: string, range: string) {
  const newest = buttonWith(new RegExp(`${report}$`)).first()
  await newest.click()
  await buttonWith(new RegExp(`^${item}`)).click()
  await expect.element(trend().getByText(`参考范围：${range}`)).toBeVisible()
  trend().element().parentElement!.click()
  await expect.poll(() => trend().query()).toBeNull()
}

const patientIdsOf = async (action: string) => (await hospital.calls(action)).map(call => call.BingRenID)

test('a doctor looks how two patients are, with critical values of a third in between', async () => {
  // The patient of the latest critical value depends on the time of day.
  await hospital.setTime(new Date().setHours(12, 0))
  start()
  await buttonWith('进入禾苗台').click()
  await signInByHand(accounts.wardDoctor)
  const me = `${session('HospitalID')}_${session('ZhiGongID')}`
  await tab('患者').click()
  await buttonWith('全部').click()
  await screen.getByRole('radio', { name: '病重' }).click()

  await openPatient('周建国')
  await lookAt('血糖测定', '葡萄糖', '3.9-6.1')
  await buttonWith('下一个').click()
  await expect.element(buttonWith(/^血红蛋白/)).toBeVisible()
  await expect.element(title()).toHaveTextContent('血常规')

  // The record of another patient comes above the first, whose report is still open.
  await expect.poll(() => hospital.sendPush(me, '血糖危急值')).toBe(1)
  await buttonWith('血糖危急值').click()
  await expect.element(title()).toHaveTextContent('许*志 09')
  // A user who leaves before the record has loaded would be notified again.
  await expect.element(screen.getByRole('listitem').first()).toBeVisible()
  await goBack()
  await expect.element(title()).toHaveTextContent('血常规')
  await expect.element(screen.getByRole('definition').filter({ hasText: '周*国 01' })).toBeVisible()
  await goBack()
  await expect.element(title()).toHaveTextContent('周*国 01')
  await goBack()

  await openPatient('陈秀英')
  await hospital.sendPush(me, '危急值推送')
  await buttonWith('检验危急值').click()
  await expect.element(title()).toHaveTextContent('09床 许承志')
  await goBack()
  await expect.element(title()).toHaveTextContent('陈*英 02')
  await lookAt('电解质', '钾', '3.5-5.3')

  const [first, third, second] = await patientIdsOf('GetJianYanBG')
  expect(new Set([first, second, third]).size).toBe(3)
  expect(await patientIdsOf('GetZhuYuanBRXX')).toEqual([first, second])
  expect(await patientIdsOf('GetJianYanBGMXFW')).toEqual([first, second])
})

import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { session } from '@/script/session'
import { accounts, startApp } from './app'

const { hospital, signInByHand, start } = await startApp()
const button = (name: string | RegExp) => screen.getByRole('button', { name })
const title = () => screen.getByRole('heading', { level: 1 })
const trend = () => screen.getByRole('dialog', { name: '检验趋势图' })

/** Opens a patient of the list and compares the number of the record with that in the list. */
async function openPatient(name: string) {
  const patient = button(new RegExp(`^${name} `))
  await expect.element(patient).toBeVisible()
  const [number] = /\d{8}/.exec(patient.element().parentElement!.textContent)!
  await patient.click()
  await title().getByRole('button').click()
  await expect.element(screen.getByRole('definition').filter({ hasText: number })).toBeVisible()
  await title().getByRole('button').click()
}

async function lookAtGlucose() {
  await button(/血糖测定$/)
    .first()
    .click()
  await button(/^葡萄糖/).click()
  await expect.element(trend().getByText('参考范围：3.9-6.1')).toBeVisible()
  trend().element().parentElement!.click()
  await expect.poll(() => trend().query()).toBeNull()
}

test('a doctor looks how two patients are, with a critical value of a third in between', async () => {
  start()
  await button('进入禾苗台').click()
  await signInByHand(accounts.wardDoctor)
  await screen.getByRole('tab', { name: '患者' }).click()
  await button('全部').click()
  await screen.getByRole('radio', { name: '病重' }).click()

  await openPatient('周建国')
  await lookAtGlucose()
  await button('下一个').click()
  await expect.element(title()).toHaveTextContent('血常规')
  await expect.element(button(/^血红蛋白/)).toBeVisible()

  const me = `${session('HospitalID')}_${session('ZhiGongID')}`
  await expect.poll(() => hospital.sendPush(me, '危急值推送')).toBe(1)
  await button('检验危急值').click()
  await expect.element(title()).toHaveTextContent('梁语嫣')
  await button('返回').click()
  await expect.element(title()).toHaveTextContent('周*国 01')
  await lookAtGlucose()
  await button('返回').click()
  await button('返回').click()

  await openPatient('陈秀英')
  await expect.element(title()).toHaveTextContent('陈*英 02')
  const asked = async (action: string) => (await hospital.calls(action)).map(call => call.BingRenID)
  const [first, second] = await asked('GetJianYanBG')
  expect(await asked('GetZhuYuanBRXX')).toEqual([first, second])
  expect(await asked('GetJianYanBGMXFW')).toEqual([first, first])
})

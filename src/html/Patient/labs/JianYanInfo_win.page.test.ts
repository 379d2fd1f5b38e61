import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setPatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import type { LabReportRow } from '@/script/rows/labs'
import type { WardPatient } from '@/script/rows/ward'
import { accounts, startApp } from '../../../../test/app'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)
const [{ KeShiID }] = (await appService.post('GetYongHuKS'))!
const [patient] = (await appService.post<WardPatient[]>('GetZhuYuanBRList', { ChaXunLX: 1, KeShiID }))!
const { BingRenID } = patient!
setPatient(patient!)
const all = (await appService.post<LabReportRow[]>('GetJianYanBG', { BingRenID, FanHuiSL: '150' }))!
const reports = ['电解质', '血常规', '血型鉴定'].map(name => all.find(row => row.XiangMuMC === name)!)

const button = (name: string | RegExp) => screen.getByRole('button', { name })
const title = () => screen.getByRole('heading', { level: 1 })
const show = (pageParam = {}) =>
  open('html/Patient/JianYanInfo_win', { index: 0, json: JSON.stringify(reports), ...pageParam })

test('the steps end with the list; a report with a title of its own has none', async () => {
  show()
  await button('上一个').click()
  await expect.element(screen.getByText('没有上一个了')).toBeVisible()
  await button('确定').click()
  show({ index: 2 })
  await button('下一个').click()
  await expect.element(screen.getByText('没有下一个了')).toBeVisible()
  await button('确定').click()
  show({ index: 1, title: '危急值' })
  await expect.element(title()).toHaveTextContent('危急值')
  await expect.element(button(/^血红蛋白/)).toBeVisible()
  expect(button('下一个').query()).toBeNull()
})

test('a number opens its trend, words do not; a touch beside the chart closes it', async () => {
  show({ index: 2 })
  await expect.element(screen.getByText('Rh(D)血型')).toBeVisible()
  expect(button(/Rh/).query()).toBeNull()
  await button('上一个').click()
  await button(/^血红蛋白/).click()
  const trend = screen.getByRole('dialog')
  await expect.element(trend.getByText('参考范围：')).toBeVisible()
  await trend.getByText('血红蛋白').click()
  await expect.element(trend).toBeVisible()
  await trend.element().parentElement!.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await expect.poll(() => trend.query()).toBeNull()
})

test('a report that could not be loaded can be asked for again', async () => {
  await hospital.fail('GetJianYanBGMX', { refuse: '系统维护中' })
  show()
  await button('确定').click()
  await button('加载失败，点击重试').click()
  await expect.element(button(/^钾/)).toBeVisible()
})

test('two quick taps during a load are one step, and title and values agree', async () => {
  show()
  await expect.element(button(/^钾/)).toBeVisible()
  await hospital.hold('GetJianYanBGMX')
  await button('下一个').click()
  await button('下一个').click()
  await expect.element(title()).toHaveTextContent('血常规')
  expect(button(/^钾/).query()).toBeNull()
  await hospital.release('GetJianYanBGMX', 0)
  await expect.element(button(/^血红蛋白/)).toBeVisible()
  await expect.element(title()).toHaveTextContent('血常规')
  await button('下一个').click()
  await hospital.release('GetJianYanBGMX', 1)
  await expect.element(title()).toHaveTextContent('血型鉴定')
})

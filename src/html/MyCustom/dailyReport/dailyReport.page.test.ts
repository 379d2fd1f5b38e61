import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { GetBeforeDate } from '@/script/dates'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { accounts } from '../../../../test/app'
import { daysAgo, startReports, tableLines } from '../../../../test/reports'
import { button, flashes, tab, tap, text } from '../../../../test/screen'
import { rangeLabel } from './parts/periods'

const { hospital, signIn, open, expectAsked, failNext } = await startReports()
const outpatientVisits = () => document.querySelector('[aria-label=门诊] figcaption b')?.textContent

test("the director's report steps through the days up to yesterday; a failed day shows no other day's figures", async () => {
  await signIn(accounts.leader)
  await hospital.answer('GetYuanZhangReportMain', { MZRenCiYB: 120, MZRenCiZF: 80 })
  open('html/MyCustom/ReportYZMainContainer', { title: '院长日报' })
  await expect.poll(outpatientVisits).toBe('200')
  await button('后一天').click()
  await flashes('此日期报表还未生成')
  expect(await hospital.calls('GetYuanZhangReportMain')).toEqual([{ YuanQuID: 1, Date: daysAgo(1) }])

  await failNext('GetYuanZhangReportMain')
  await button('前一天').click()
  await expect.element(button(/加载失败/)).toBeVisible()
  expect(outpatientVisits()).toBe('–')
  await tap(/加载失败/)
  await expect.poll(outpatientVisits).toMatch(/^\d+$/)
})

test('trends and their department tables show the day that the user has stepped to', async () => {
  await signIn(accounts.leader)
  open('html/MyCustom/ReportYZMainContainer', { title: '院长日报' })
  await tap('前一天', '住院')
  await tab('手术情况').click()
  const requestParams = { YuanQuID: 1, ChaXunRQ: daysAgo(2) }
  await expectAsked('GetYuanZhangReportZYSSQK', { ...requestParams, ShiJianLX: 1, ShouShuLX: '三类手术' })
  await tap('四级手术')
  await expectAsked('GetYuanZhangReportZYSSQK', { ...requestParams, ShiJianLX: 1, ShouShuLX: '四类手术' })
  await tab('近一月').last().click()
  await expectAsked('GetYuanZhangReportZYSSQK', { ...requestParams, ShiJianLX: 2, ShouShuLX: '四类手术' })
  await tap(/查看科室详情/)
  await expectAsked('GetYuanZhangReportZYKSXQ', { ...requestParams, ShiJianLX: 1, BaoBiaoLX: 2 })
  await expect.element(text(rangeLabel(GetBeforeDate(2), 1)).last()).toBeVisible()
  await tap('筛选', '最近一个月')
  await expectAsked('GetYuanZhangReportZYKSXQ', { ...requestParams, ShiJianLX: 2, BaoBiaoLX: 2 })
  await expect.element(text(rangeLabel(GetBeforeDate(2), 2))).toBeVisible()
})

test('a hospital can allow the report of today', async () => {
  await signIn(accounts.leader)
  storage.set('YiYuanDZCS', JSON.stringify({ 院长日报允许查看当日报表: '1' }))
  open('html/MyCustom/ReportYZMainContainer', { title: '院长日报' })
  await expectAsked('GetYuanZhangReportMain', { YuanQuID: 1, Date: daysAgo(0) })
  expect(button('全部').query()).toBeNull()
})

test("a department's report keeps its period when the day changes, and ignores a late answer", async () => {
  await signIn(accounts.head)
  const action = 'GetKeShiReportMain'
  open('html/MyCustom/ReportKSMainContainer')
  await expect.element(text('心血管内科')).toBeVisible()
  await tap('筛选', '最近一周')
  await expectAsked(action, expect.objectContaining({ Date: daysAgo(1), ShiJianLX: 1 }))
  await tap('前一天')
  await expectAsked(action, expect.objectContaining({ Date: daysAgo(2), ShiJianLX: 1 }))
  await expect.element(text(rangeLabel(GetBeforeDate(2), 1)).last()).toBeVisible()
  await expect.element(text('心血管内科')).toBeVisible()

  await hospital.hold(action)
  for (const [index, KeShiMC] of ['早', '晚'].entries()) {
    await hospital.answer(action, { KeShiMC })
    sendEvent('KSBaoBiaoChangeRQ')
    await expect.poll(() => hospital.calls(action)).toHaveLength(4 + index)
  }
  await hospital.release(action, 1)
  await expect.element(text('晚')).toBeVisible()
  await hospital.release(action, 0)
  await tap('筛选', '取消')
  await expect.element(text('晚')).toBeVisible()
})

test.each([
  ['0003', 'ReportYZMZKSRCXQContainer', '科室|就诊人次|药占比', /^心血管内科\|\d+\|[\d.]+%$/],
  [
    '7002',
    'ReportYZZYKSSRXQContainer',
    '科室|去年总收入(万)|总收入(万)|增长率|药占比',
    /^心血管内科(\|[-\d.]+%?){4}$/
  ],
  [
    '0001',
    'ReportYZZYKSCRYXQContainer',
    '科室|出院人数|增长率|入院人数|增长率|在院人数',
    /^外科门诊\|138\|34%\|122\|16%\|$/
  ]
])('hospital %s has its own %s', async (hospitalCode, windowName, expectedHeadings, rowPattern) => {
  await signIn(`1380000${hospitalCode}`)
  open(`html/MyCustom/${windowName}`)
  await expect
    .poll(() => tableLines().slice(0, 2))
    .toEqual([expectedHeadings, expect.stringMatching(rowPattern)])
})

test('the monthly figures say that they are those of the whole hospital, whatever filter is chosen', async () => {
  await signIn(accounts.leader)
  storage.set('YZBaoBiaoDQRQ', '2024-01-09')
  open('html/MyCustom/ReportYZQYYSRFXContainer')
  await expectAsked('GetYuanZhangReportQYYSRFX', { YuanQuID: 1, Date: '2024' })
  await tap('全部医生', '全部科室')
  await screen.getByRole('radio', { name: '康复医学科' }).click()
  await expect.element(button('康复医学科')).toHaveAttribute('aria-expanded', 'false')
  await expect.element(screen.getByText(/2024年全院收入，暂不/)).toBeVisible()
  expect(screen.getByRole('radio').query()).toBeNull()
})

import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setOutpatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import type { LabReportRow } from '@/script/rows/labs'
import { storage } from '@/shell/storage'
import { topWindow } from '@/shell/windows'
import { startRecord } from '../../../../test/record'
import { answerMessage, buttonWith, tab, text } from '../../../../test/screen'

const { hospital, open, enterWard, lastAsked } = await startRecord()
const title = () => screen.getByRole('heading', { level: 1 })

async function loadReportsAt(hospitalId?: string) {
  const [{ BingRenID }] = await enterWard(hospitalId)
  return (await appService.post<LabReportRow[]>('GetJianYanBG', { BingRenID, FanHuiSL: '150' }))!
}

async function openReport(pageParam = {}) {
  const allReports = await loadReportsAt()
  const reports = ['电解质', '血常规', '血型鉴定'].map(name => allReports.find(row => row.XiangMuMC === name))
  open('html/Patient/JianYanInfo_win', { index: 0, json: JSON.stringify(reports), ...pageParam })
}

test('hospital 0009 keeps the reports of earlier stays apart, also when stepping through them', async () => {
  const reports = await loadReportsAt('0009')
  const earlierReports = reports.filter(({ ShuJuLX }) => ShuJuLX === 2)
  open('html/Patient/JianYanList')
  await tab('历史检验报告数据').click()
  await expect
    .poll(() => document.querySelector('.lab-report')?.textContent)
    .toContain(earlierReports[0].XiangMuMC)
  await expect.element(screen.getByText('加载中...')).not.toBeInTheDocument()
  document.querySelectorAll<HTMLElement>('.lab-report')[1].click()
  await expect
    .poll(() => lastAsked('GetJianYanBGMX'))
    .toMatchObject({ YangBenHao: earlierReports[1].YangBenHao })
  expect(JSON.parse((topWindow().pageParam as { json: string }).json)).toEqual(earlierReports)

  await hospital.answer('GetJianYanBG', earlierReports)
  open('html/Patient/JianYanList')
  await expect.element(screen.getByText('暂无当前检验报告')).toBeVisible()
})

test.each(['earlier', '0'])('a report with the number %s names the patient of the record', async reportId => {
  const [{ BingRenID }] = await enterWard('0009')
  await hospital.answer('GetJianYanBG', [{ XiangMuMC: '肾功能', BingRenID: reportId, YangBenHao: 'Y1' }])
  open('html/Patient/JianYanList')
  await buttonWith(/肾功能/).click()
  await expect.element(screen.getByText('患者：')).toBeVisible()
  const 病人ID = reportId === '0' ? BingRenID : reportId
  await expect.poll(() => lastAsked('GetJianYanBGMX')).toMatchObject({ 病人ID })
})

test('hospital 7003 answers in cipher, and its older reports show when they were requested', async () => {
  await enterWard('7003')
  open('html/Patient/JianYanList')
  await expect.element(buttonWith(/^\d{4}-\d\d-\d\d \d\d:\d\d.*肝功能/).first()).toBeVisible()
  await buttonWith(/血常规/)
    .first()
    .click()
  await buttonWith(/血红蛋白.*g\/L/).click()
  await expect.element(screen.getByRole('dialog').getByText('血红蛋白')).toBeVisible()
})

test('reports of a clinic visit are requested by the numbers of the visit', async () => {
  await enterWard()
  setOutpatient({ BingRenXM: '赵小芳', JiuZhenID: 'V9', JiuZhenKH: 'K7' })
  open('html/Patient/JianYanList')
  const visit = { ZhuYuanBZ: '0', JiuZhenID: 'V9', JiuZhenKH: 'K7', HospitalID: '' }
  // The order of the fields counts too.
  await expect
    .poll(async () => JSON.stringify(await lastAsked('GetJianYanBG')))
    .toBe(JSON.stringify({ BingRenID: '', FanHuiSL: '150', ...visit }))
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
  expect(storage.get('ZhuYuanBZ')).toBe('0')
  open('html/Patient/JianYanQst', { 病人ID: '55', 样本号: '1001', hid: '' })
  await expect.poll(() => lastAsked('GetJianYanBGMXFW')).toMatchObject({ BingRenID: 'K7', XiangMuID: '1001' })
})

test('stepping through reports ends with the list; a report with its own title has no steps', async () => {
  await openReport()
  await buttonWith('上一个').click()
  await answerMessage('没有上一个了')
  await openReport({ index: 2 })
  await buttonWith('下一个').click()
  await answerMessage('没有下一个了')
  await openReport({ index: 1, title: '危急值' })
  await expect.element(title()).toHaveTextContent('危急值')
  await expect.element(buttonWith(/^血红蛋白/)).toBeVisible()
  expect(buttonWith('下一个').query()).toBeNull()
})

test('a numeric result opens its trend, a text does not; a tap beside the chart closes it', async () => {
  await openReport({ index: 2 })
  await expect.element(screen.getByText('Rh(D)血型')).toBeVisible()
  expect(buttonWith(/Rh/).query()).toBeNull()
  await buttonWith('上一个').click()
  await buttonWith(/^血红蛋白/).click()
  const trend = screen.getByRole('dialog')
  await expect.element(trend.getByText('参考范围：')).toBeVisible()
  await trend.getByText('血红蛋白').click()
  await expect.element(trend).toBeVisible()
  trend.element().parentElement!.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await expect.poll(() => trend.query()).toBeNull()
})

test.each(['first', 'last'])('a long trend opens at its newest value, which comes %s', async newestPlace => {
  const rows = Array.from({ length: 20 }, (_, day) => ({
    JianYanRQ: `2024-03-${String(day + 1).padStart(2, '0')}`,
    JianYanJG: 100 + day
  }))
  await hospital.answer('GetJianYanBGMXFW', newestPlace === 'first' ? rows.toReversed() : rows)
  open('html/Patient/JianYanQst', { 病人ID: '55', 样本号: '1001', hid: '' })
  await expect.element(text('119')).toBeInViewport()
})

test('a high value with a long remark stays within the page', async () => {
  await hospital.answer('GetJianYanBGMX', [
    { ZhongWenMC: '钾', JianYanJG: '6.9（标本轻度溶血，已复查，请结合临床）', CanKaoXX: 3.5, CanKaoSX: 5.3 }
  ])
  await openReport()
  const row = buttonWith(/^钾.*请结合临床/)
  await expect.element(row).toBeVisible()
  expect(row.element().scrollWidth).toBe(row.element().clientWidth)
})

test('a report that could not be loaded can be asked for again', async () => {
  await openReport()
  await expect.element(buttonWith(/^钾/)).toBeVisible()
  await hospital.fail('GetJianYanBGMX', { refuse: '系统维护中' })
  await buttonWith('下一个').click()
  await answerMessage('系统维护中')
  await buttonWith('加载失败，点击重试').click()
  await expect.element(buttonWith(/^血红蛋白/)).toBeVisible()
})

test('two quick taps during a load are one step, and title and values agree', async () => {
  await openReport()
  await expect.element(buttonWith(/^钾/)).toBeVisible()
  await hospital.hold('GetJianYanBGMX')
  await buttonWith('下一个').click()
  await buttonWith('下一个').click()
  await expect.element(title()).toHaveTextContent('血常规')
  expect(buttonWith(/^钾/).query()).toBeNull()
  await hospital.release('GetJianYanBGMX', 0)
  await expect.element(buttonWith(/^血红蛋白/)).toBeVisible()
  await expect.element(title()).toHaveTextContent('血常规')
  await buttonWith('下一个').click()
  await hospital.release('GetJianYanBGMX', 1)
  await expect.element(title()).toHaveTextContent('血型鉴定')
})

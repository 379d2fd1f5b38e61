import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { setPatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import { dateToStr, getCurrentDate } from '@/script/dates'
import type { WardPatient } from '@/script/rows/ward'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { topWindow } from '@/shell/windows'
import { cardiology, countLine, rows, startLists } from '../../../../test/lists'
import { answerMessage, buttonWith, flashes, isOnTop, tab, tapByScript } from '../../../../test/screen'

const { hospital, signIn, open, lastAsked, failNext, resumeAt } = await startLists()
const text = (textOrPattern: string | RegExp) => screen.getByText(textOrPattern)
const menuEntry = (name: string) => screen.getByRole('menuitemradio', { name, exact: true })
const title = () => screen.getByRole('heading', { level: 1 }).last()

async function openRecordAt(hospitalCode: string) {
  await signIn(`138${hospitalCode.padStart(8, '0')}`)
  const [patient] = (await appService.post<WardPatient[]>('GetZhuYuanBRList', {
    ChaXunLX: 1,
    ...cardiology
  }))!
  setPatient(patient)
  open('html/BingRenXx/BingRenMain')
  return patient
}

test('the ward list is filtered on the phone; its patient is referred down once, with the department of the list', async () => {
  await signIn('13800000010')
  const hoursAgo = (hours: number) =>
    dateToStr(new Date(Date.now() - hours * 3_600_000), 'yyyy-MM-dd hh:mm:ss')
  await hospital.answer('GetZhuYuanBRList', [
    { BingRenID: '1', BingRenXM: '甲', HuLiJB: 0, RuYuanRQ: hoursAgo(10) },
    { BingRenID: '2', BingRenXM: '乙', HuLiJB: '', RuYuanRQ: hoursAgo(30), ShouShuQK: '术后' },
    { BingRenID: 'QY', BingRenXM: '300' }
  ])
  open('html/BingRenXx/ZhuYuanBR_win')
  await expect.poll(rows).toEqual(['甲1天特级', '乙2天术后'])
  for (const [previousFilter, newFilter, expectedRow] of [
    ['全部', '特级', '甲1天特级'],
    ['特级', '手术', '乙2天术后']
  ]) {
    await buttonWith(previousFilter).click()
    await menuEntry(newFilter).click()
    await expect.poll(rows).toEqual([expectedRow])
  }
  expect(countLine()).toBe('科室住院人数：2')

  await tab('本组').click()
  await expect.poll(() => rows().length).toBeGreaterThan(2)
  expect(await lastAsked('GetZhuYuanBRList')).toMatchObject({ KeShiID: cardiology.KeShiID, ChaXunLX: 2 })
  storage.set('dangQianKsId', 'of another list')
  await screen.getByRole('listitem').first().getByRole('button').click()
  await buttonWith('下转').click()
  await screen.getByPlaceholder('请输入社区名称').fill('槐荫')
  await expect.poll(() => buttonWith(/社区卫生/).all().length).toBe(1)
  await tapByScript(buttonWith(/槐荫/))
  await expect.element(buttonWith(/槐荫/)).toBeDisabled()
  await isOnTop('BingRenMain')
  expect(await hospital.calls('XiaZhuanBL')).toEqual([
    {
      YiYuanID: '0010',
      SheQuID: '9101',
      BingRenID: storage.get('病人ID'),
      BingRenXM: storage.get('病人姓名'),
      ZhuYuanKSID: cardiology.KeShiID,
      ZhuYuanKSMC: cardiology.KeShiMC,
      ZhenDuan: ''
    }
  ])
})

test('a lab report shows the same values as the newer page, also if they come encrypted', async () => {
  const { BingRenID } = await openRecordAt('7003')
  await buttonWith(/血常规/)
    .first()
    .click()
  const resultLine = buttonWith(/血红蛋白/)
  await expect.element(resultLine).toHaveTextContent(/^HGB/)
  const value = parseFloat(resultLine.element().querySelector('.result')!.textContent)
  await resultLine.click()
  await expect.element(text(/参考下限：/)).toBeVisible()
  expect(await lastAsked('GetJianYanBGMXFW')).toEqual({
    BingRenID,
    XiangMuID: expect.stringMatching(/^\d{4}$/)
  })

  open('html/Patient/JianYanInfo_win', topWindow().pageParam)
  await expect.element(buttonWith(/^血红蛋白/)).toHaveTextContent(String(value))
})

test('a long value stays in one line, and a trend without values says so', async () => {
  await openRecordAt('0007')
  await hospital.answer('GetJianYanBGMX', [{ JianYanJG: 123456.78, CanKaoSX: 5, JieGuoBZ: '↑' }], 1)
  await hospital.answer('GetJianYanBGMXFW', [], 1)
  await buttonWith(/血常规/)
    .first()
    .click()
  await expect.element(text(/123456\.78/)).toBeVisible()
  expect(text(/123456\.78/).element().clientHeight).toBeLessThan(35)
  await buttonWith(/123456/).click()
  await expect.element(text('暂无数据')).toBeVisible()
})

test('orders come page by page, each once; the temporary ones begin with the stopped', async () => {
  await openRecordAt('0007')
  const answerWithOrder = (YiZhuMC: string, ZuiXiaoYZID: number) => [
    { YiZhuMC, ZuiXiaoYZID, YiZhuZH: 1, YiZhuLB: '药品', TingZhiQK: '未停' }
  ]
  const requestedPages = async () =>
    (await hospital.calls('GetYiZhuXX')).map(call => `${call.ChangQiYZBZ} ${call.ZuiXiaoYZID}`)
  await hospital.hold('GetYiZhuXX')
  /** Releases a call after planning the answer to the next one, which may follow at once. */
  async function answerCall(callIndex: number, planNext: () => Promise<unknown>) {
    await expect.poll(requestedPages).toHaveLength(callIndex + 1)
    await planNext()
    await hospital.release('GetYiZhuXX', callIndex)
  }

  await hospital.answer('GetYiZhuXX', answerWithOrder('吗啡', 9))
  await tab('医嘱').click()
  await answerCall(0, () => failNext('GetYiZhuXX'))
  await expect.element(text('吗啡')).toBeVisible()
  await tab('长期').click()
  await answerCall(1, () => hospital.answer('GetYiZhuXX', answerWithOrder('氯化钠', 4)))
  await buttonWith(/重试/).click()
  await answerCall(2, () => hospital.answer('GetYiZhuXX', []))
  await expect.poll(() => document.querySelectorAll('.bracket:is(.top, .bottom)').length).toBe(2)
  await expect.poll(requestedPages).toEqual(['1 0', '1 9', '1 9', '1 4'])
  await hospital.releaseAll()
  await tab('临时').click()
  await expect.element(buttonWith('已停')).toBeVisible()
  await expect.poll(async () => (await requestedPages())[4]).toBe('0 0')
  expect(text('吗啡').query()).toBeNull()

  await tab('病程').click()
  await tab('病历').click()
  await buttonWith(/入院记录/).click()
  await expect.element(text('初步诊断：')).toBeVisible()
  await buttonWith('返回').last().click()
  await tab('护理').click()
  await expect
    .poll(() => document.querySelector('iframe')?.src)
    .toContain(`aspx?djxh=${storage.get('病人ID')}`)
})

test('a period without readings keeps the charts and the mark of the previous one', async () => {
  await openRecordAt('0010')
  await hospital.answer('GetTiZhenSJQSSJ', [{ ZhouQiShu: '2' }])
  await tab('体征').click()
  await expect.element(text('血压趋势图')).toBeInTheDocument()
  expect(tab('三周').query()).toBeNull()
  await hospital.answer('GetTiZhenXX', [])
  await tab('二周').click()
  await flashes('暂无体征数据。')
  expect(await lastAsked('GetTiZhenXX')).toMatchObject({ ShuJuFW: 2 })
  await expect.element(tab('一周')).toHaveAttribute('aria-selected', 'true')
  await expect.element(text('血压趋势图')).toBeInTheDocument()
})

test('a tap on a tab that the hospital lacks keeps the present one', async () => {
  await openRecordAt('0008')
  await tab('体征').click()
  await answerMessage('正在开发中...')
  await expect.element(tab('检验')).toHaveAttribute('aria-selected', 'true')
})

test('an exam without a report is hidden but not its year; the address of a film has encoded values', async () => {
  const [year, day] = [getCurrentDate().slice(0, 4), getCurrentDate().slice(5)]
  const createExam = (XiangMuMC: string, SongJianNF: string, BaoGaoRQ = '2020-01-01') => ({
    JianChaID: 'A&1',
    XiangMuMC,
    SongJianNF,
    SongJianRQ: day,
    BaoGaoRQ
  })
  await openRecordAt('0004')
  await hospital.answer('GetJianChaBG', [
    createExam('CT', year),
    createExam('未报告', '2021', ''),
    createExam('MR', '2021'),
    createExam('DR', '2020')
  ])
  await tab('检查').click()
  await expect.poll(() => rows().slice(-3)).toEqual(['今天CT', `2021${day}MR`, `2020${day}DR`])
  await hospital.answer('GetJianChaBGMX', [{ SongJianRQ: '2024-03-05', PacsWenJian: '1#2' }])
  await buttonWith(/CT$/).click()
  await buttonWith('影像').click()
  await expect
    .poll(() => document.querySelector('iframe')?.src)
    .toContain('WebImageView.aspx?pAccno=A%261&pJcsj=2024-03-05&pYqbm=0004&pSuid=1%232')
  await expect.element(title()).toHaveTextContent(/^检查影像 .\*/)
})

test('reports of a clinic visit are requested by its card, whoever is the current inpatient', async () => {
  const loggedModules = async () =>
    (await hospital.calls('SaveMoKuaiSY')).map(call => call.MoKuaiMC).filter(name => name?.startsWith('检'))
  const previousCount = (await loggedModules()).length
  await openRecordAt('0010')
  await expect.poll(loggedModules).toHaveLength(previousCount + 1)
  storage.set('CF_ZiShu', { BingRenXM: '陆平', JiuZhenKH: '80000002' })
  open('html/YiDongZj/ydzj_E_BaoGaoDMain')
  await expect.element(title()).toHaveTextContent('陆平 - 检验报告')
  await tab('检查').click()
  await expect.element(title()).toHaveTextContent('陆平 - 检查报告')
  await expect.element(buttonWith(/心脏彩超/).first()).toBeVisible()
  await tab('检验').click()
  await buttonWith(/血常规/)
    .first()
    .click()
  await expect.element(buttonWith(/血红蛋白/)).toBeVisible()
  expect(await lastAsked('GetMenZhenJYBG')).toEqual({ JiuZhenKH: '80000002' })
  expect(await lastAsked('GetJianYanBGMX')).toMatchObject({ 病人ID: 'M700002' })
  await expect.element(text(/^陆平$/).last()).toBeVisible()
  await expect
    .poll(async () => (await loggedModules()).slice(previousCount + 1).sort())
    .toEqual(['检查列表', '检验列表', '检验列表', '检验明细'])
})

test('a clinic visit without a card number shows nobody’s reports', async () => {
  await signIn('13800000010')
  storage.set('CF_ZiShu', { BingRenXM: '陆平', JiuZhenKH: '0' })
  open('html/YiDongZj/ydzj_E_BaoGaoDMain')
  for (const name of ['检验', '检查']) {
    await tab(name).click()
    await expect.element(text('没有就诊卡号，无法查询').last()).toBeVisible()
  }
})

test('a record that was left open reloads on the next day', async () => {
  const now = Date.now()
  const actionByTab = {
    检验: 'GetJianYanBG',
    检查: 'GetJianChaBG',
    体征: 'GetTiZhenXX',
    医嘱: 'GetYiZhuXX',
    病历: 'GetBingChengList'
  }
  /** How often the first page was requested. */
  const countFirstPages = async (action: string) =>
    (await hospital.calls(action)).filter(({ ZuiXiaoYZID }) => !ZuiXiaoYZID).length
  const previousCounts = await Promise.all(Object.values(actionByTab).map(countFirstPages))
  await openRecordAt('0010')
  for (const [index, [name, action]] of Object.entries(actionByTab).entries()) {
    await tab(name).click()
    await expect.poll(() => countFirstPages(action)).toBe(previousCounts[index] + 1)
    await resumeAt(now + (index + 1) * 86_400_000)
    await expect.poll(() => countFirstPages(action)).toBe(previousCounts[index] + 2)
  }
  await resumeAt(now)
  vi.useRealTimers()
})

test('vital signs that fail to reload on the next day offer a retry, and load after a new sign-in', async () => {
  await openRecordAt('0010')
  await tab('体征').click()
  await expect.element(text('血压趋势图')).toBeInTheDocument()
  const now = Date.now()
  await failNext('GetTiZhenSJQSSJ')
  await resumeAt(now + 86_400_000)
  await expect.element(buttonWith('加载失败，点击重试')).toBeVisible()
  sendEvent('Relogin')
  await expect.element(buttonWith('加载失败，点击重试')).not.toBeInTheDocument()
  await expect.element(text('血压趋势图')).toBeInTheDocument()
  await resumeAt(now)
  vi.useRealTimers()
})

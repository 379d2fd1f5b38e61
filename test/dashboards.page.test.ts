import { expect, onTestFinished, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { aesStr } from '@/script/aesStr'
import { session } from '@/script/session'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { accounts } from './app'
import { chooseDays, rehabilitation, rows, twoCampusDoctor } from './lists'
import { daysAgo, startReports, tableLines } from './reports'
import { buttonWith, tab, tap, text } from './screen'

const { hospital, signIn, open, expectAsked, lastAsked, failNext, resumeAt } = await startReports()
const outsideAddress = () => document.querySelector('iframe')?.src

test('a ward opens its beds, the sum of the wards does not', async () => {
  await signIn(accounts.leader)
  open('html/MyCustom/ChuangWeiShiYongContainer')
  await expect.element(text('全院')).toBeVisible()
  expect(buttonWith('全院').query()).toBeNull()
  await buttonWith(/心血管内科/).click()
  await expect.element(text('未用:3')).toBeVisible()
  await expect.poll(() => screen.getByRole('img', { name: '已用' }).all()).toHaveLength(45)
})

test('a long label stays on its bed, and a bed of unknown state leaves a gap', async () => {
  await hospital.answer('GetChuangWeiSYMX', [
    { ChuangWeiHao: '02', ShiYongZT: 2 },
    { ChuangWeiHao: '东侧走廊临时加床第十二号', ShiYongZT: 0 }
  ])
  open('html/MyCustom/ChuangWeiShiYongDetailContainer', { json: '{}' })
  const bed = screen.getByRole('img', { name: '未用' })
  await expect.element(bed).toBeVisible()
  expect(bed.element().scrollHeight).toBe(bed.element().clientHeight)
  expect(text('02').query()).toBeNull()
})

test('the tables of a hospital with two campuses follow the tab', async () => {
  await signIn(twoCampusDoctor)
  storage.set('chuangWeiSYyq', 3)
  const ShiYongLv = JSON.stringify([{ 科室名称: '全院', 总共: 5, '7B': 2 }])
  await hospital.answer('GetChuangWeiSYL', [{ ChuangWeiSY: '["6A","7B"]', ShiYongLv }])
  open('html/MyCustom/ChuangWeiShiYongContainer_WDKP')
  await expect.poll(tableLines).toEqual(['科室名称|总共|6A|7B', '全院|5||2'])
  await expectAsked('GetChuangWeiSYL', { YuanQuID: 1 })
  await failNext('GetChuangWeiSYL')
  await tab('桐川院区').click()
  await expect.element(buttonWith(/加载失败/)).toBeVisible()
  expect(tableLines()).toEqual(['科室名称|总共'])

  open('html/MyCustom/BingQuDTContainer')
  await expectAsked('GetBingQuDTList', { YuanQuID: 1, KaiShiSJ: daysAgo(1), JieShuSJ: daysAgo(1) })
  chooseDays('2024-03-01', '2024-03-05')
  await expectAsked('GetBingQuDTList', { YuanQuID: 1, KaiShiSJ: '20240301', JieShuSJ: '20240305' })
  await tab('桐川院区').click()
  await expectAsked('GetBingQuDTList', { YuanQuID: 2, KaiShiSJ: '20240301', JieShuSJ: '20240305' })

  open('html/MyCustom/KeShiCWDT_win')
  await expect.element(text('心血管内科')).toBeVisible()
  await tab('桐川院区').click()
  await expectAsked('GetKeShiCWDTList', { KeShiIDs: [rehabilitation.KeShiID], YuanQuMC: '2' })
})

test('business data are requested for the visible tab only; the 新冠 rows repeat no other figures', async () => {
  await signIn(twoCampusDoctor)
  open('html/YunYingFX/YiLiaoYWSJ_win')
  await expectAsked('GetYiLiaoYWSJ_MZ', 1)
  await hospital.answer('GetYiLiaoYWSJ_SS', [{ KeShiMC: '全院合计' }, ...Array(20).fill({ KeShiMC: '骨科' })])
  await tab('手术').click()
  await expect.element(text('全院合计')).toBeVisible()
  await expect.element(text('绩效4类总计')).toBeVisible()
  // The first table is longer than the page, and must not scroll within it.
  const table = text('全院合计').element().closest('.report-table')!
  expect(table.clientHeight).toBe(table.scrollHeight)
  await tab('桐川院区').click()
  await expectAsked('GetGongLiSSList', 2)
  await expect.element(text('绩效4类总计')).toBeVisible()
  expect(await hospital.calls('GetYiLiaoYWSJ_MZ')).toEqual([1])
  // A month that has only begun has no figures yet.
  await hospital.answer('GetYiLiaoYWSJ_ZY', [{ RuYuanRS: 1 }, { RuYuanRS: 2 }, null, { RuYuanRS: 4 }])
  await tab('住院').click()
  await expect.poll(tableLines).toContain('新冠入院|||||')
  await expect.poll(tableLines).toContain('入院人数|1|2||4|')
})

test.each([
  ['html/MyCustom/BingQuDT', '.report-table'],
  ['html/YunYingFX/YiLiaoYWSJMZ_frm', '.table-sheet']
])('%s covers columns that are cut off, and shades the edge while more follow', async (page, scroller) => {
  await signIn(accounts.leader)
  const [BenRi, ZuoRi, BenYue] = [1234567.25, 1034567.25, 12345678.25]
  await hospital.answer('GetYiLiaoYWSJ_MZ', [{ XiangMuMC: '门急诊总计', BenRi, ZuoRi, BenYue }])
  open(page)
  await expect.poll(() => document.querySelectorAll(`[data-page="${page}"] td`).length).toBeGreaterThan(0)
  const box = document.querySelector(`[data-page="${page}"] ${scroller}`)!
  const [nameHead, ...heads] = box.querySelectorAll('th')
  const isVeiled = (head: Element) => getComputedStyle(head, '::after').visibility === 'visible'
  const textRange = document.createRange()
  const isCut = (_: Element, at: number) =>
    [...box.querySelectorAll(`tr > :nth-child(${at + 2})`)].some(cell => {
      textRange.selectNodeContents(cell)
      const { left, right } = textRange.getBoundingClientRect()
      const [start, end] = [nameHead!, box].map(edge => edge.getBoundingClientRect().right)
      return !!cell.textContent && (left < start! - 0.5 || right > end! + 0.5)
    })
  const way = box.scrollWidth - box.clientWidth
  // Just before the end, only the space after the last column's text is cut off.
  for (const place of [0, 0.1 * way, 0.5 * way, way - 8, way]) {
    box.scrollLeft = place
    await expect.poll(() => heads.map(isVeiled)).toEqual(heads.map(isCut))
    expect(heads.some(isCut)).toBe(true)
    expect(isVeiled(nameHead!)).toBe(isCut(heads.at(-1)!, heads.length - 1))
  }
  onTestFinished(() => screen.viewport(375, 667))
  await screen.viewport(667, 375)
  await expect.poll(() => [nameHead!, ...heads].some(isVeiled)).toBe(false)
})

test('the request for empty beds is the bare number of a campus, at every hospital', async () => {
  await signIn(accounts.head)
  open('html/MyCustom/KongChuangQK_win')
  await expectAsked('GetKongChuangQKList', 1)
  await tab('桐川院区').click()
  await expectAsked('GetKongChuangQKList', 2)
})

test('a day chosen before the frame listens is the one that it shows', async () => {
  open('html/MyCustom/JinRiDT_win')
  const stepAtOnce = new MutationObserver(() => {
    if (!document.querySelector('[data-page$=JinRiDT_frm]')) return
    stepAtOnce.disconnect()
    document.querySelector<HTMLElement>('[aria-label=前一天]')!.click()
  })
  stepAtOnce.observe(document.body, { childList: true, subtree: true })
  await expect.poll(() => hospital.calls('GetJinRiDTList')).toContainEqual({ RiQi: daysAgo(2) })
})

test('a long figure stays on one line, within its tile', async () => {
  await hospital.answer('GetJinRiDTList', [{ ZhuYuanSR: '1234567890.12元' }], 9)
  open('html/MyCustom/JinRiDT_win')
  const figure = text('1234567890.12元')
  await expect.element(figure).toBeVisible()
  const { clientHeight, clientWidth, scrollWidth } = figure.element()
  expect([clientHeight, scrollWidth]).toEqual([32, clientWidth])
})

test("a category lists the chosen day's people, each as what they came for", async () => {
  open('html/MyCustom/QuanYuanDT_win')
  await expect.element(buttonWith(/入院病人/)).toBeVisible()
  sendEvent('changeWorkFlowDateTime', { dateTime: '2024-03-05' })
  await expectAsked('GetQuanYuanDTList', { RiQi: '2024-03-05' })
  await hospital.answer('GetQuanYuanDTMX', [
    { XingMing: '甲', NianLing: '40岁', TiJianRQ: '03-05', ShouShuMC: '切除术', LeiBie: '个人' },
    { XuHao: 2, XingMing: '乙', ShouShuMC: '切除术', ShouShuSMC: '1号', JinXingSJ: '09:00' },
    { XingMing: '丙', RuYuanRQ: '03-01', ChuYuanRQ: '03-05', ZaiYuanTS: 4, JieShuSJ: '10:00' }
  ])
  await buttonWith(/入院病人/).click()
  await expectAsked('GetQuanYuanDTMX', { RiQi: '2024-03-05', DongTaiID: '1' })
  await expect
    .poll(() => rows().slice(-3))
    .toEqual(['甲(40岁)03-05体检类别：个人', '2乙手术：切除术09:00开始手术', '丙03-01入院03-05出院'])
})

test('a department without costs does not show those of the previous one', async () => {
  const FeiYongHZList = [
    { XiangMuMC: '药品比例', FeiYongJE: 0.256 },
    { XiangMuMC: '药费', FeiYongJE: '356.5' }
  ]
  await hospital.answer('GetKeShiGK', [{ FeiYongHZList }])
  open('html/MyCustom/KeShiGkContainer')
  await expect.element(text('25.60%')).toBeVisible()
  await expect.element(text('356.50元')).toBeVisible()
  await hospital.answer('GetKeShiGK', [{ ShuJuList: [{ XiangMuMC: '在院', XiangMuZhi: 30 }] }])
  await buttonWith('心血管内科').click()
  await screen.getByRole('radio', { name: '康复医学科' }).click()
  await expect.element(text('在院')).toBeVisible()
  expect(text('本月出院患者均费').query()).toBeNull()
})

test('after a change of filters, the workload reloads only by its button', async () => {
  open('html/YunYingFX/KeShiKJYWSYKD_win', { title: '设备工作量' })
  await expectAsked('GetYiJiKSGZL', {
    KaiShiRQ: daysAgo(1),
    JieShuRQ: daysAgo(0),
    JianChaLX: '',
    LeiXing: '1'
  })
  chooseDays('2024-03-01', '2024-03-05')
  await screen.getByLabelText('统计方式').selectOptions('3')
  await expect.element(screen.getByText(/条件已改/)).toBeVisible()
  await buttonWith('查询').click()
  await expect.poll(() => tableLines().slice(0, 2).join()).toMatch(/设备名称.*彩超1号机/)
  expect((await hospital.calls('GetYiJiKSGZL')).slice(1)).toEqual([
    { KaiShiRQ: '20240301', JieShuRQ: '20240305', JianChaLX: '', LeiXing: '3' }
  ])
})

test("the hospital's own modules open by their kind; one that is not in use isn't logged", async () => {
  await signIn(accounts.leader)
  open('html/MyCustom/YunYingContainer')
  await buttonWith('绩效考核').click()
  await expect.element(text('未启用')).toBeVisible()
  await buttonWith('确定').click()
  await buttonWith('运营简报').click()
  await expect.element(text('手术台次')).toBeVisible()
  await tap('返回', '今日挂号')
  await expect.poll(outsideAddress).toContain(`GuaHao.html?ZhiGongID=${session('ZhiGongID')}&HospitalID=0020`)
  const noted = async () => (await hospital.calls('SaveMoKuaiSY')).map(({ MoKuaiMC }) => MoKuaiMC)
  await expect.poll(noted).toContain('业务模块-今日挂号')
  expect(await noted()).not.toContain('业务模块-绩效考核')
})

test('an HTML fragment is shown without its scripts', async () => {
  await hospital.answer('GetYunYingJB', { NeiRong: '<p onclick="ran()">本周平稳</p>' })
  const url = `${hospital.address}service/API_DingZhi.svc/GetYunYingJB`
  open('html/MyCustom/DingZhiHtmlStrContainer', { title: '简报', url })
  await expect.element(text('本周平稳')).not.toHaveAttribute('onclick')
})

test('the token is not sent to a foreign server', async () => {
  const fetched = vi.spyOn(window, 'fetch')
  open('html/MyCustom/DingZhiHtmlStrContainer', { title: '简报', url: '//elsewhere.invalid/GetJB' })
  await expect.element(screen.getByText(/无法打开/)).toBeVisible()
  expect(fetched.mock.calls.join()).not.toContain('elsewhere')
  fetched.mockRestore()
})

test('the address of a dashboard names the user, a shared one does not', async () => {
  const share = vi.fn(async () => {})
  Object.defineProperty(navigator, 'share', { value: share, configurable: true })
  const base = `${hospital.address}outside/cockpit/0020/`
  await hospital.answer('GetJiaShiCangUrl', `${base}Administration/Administration`)
  open('html/YunYingFX/DaXingYQSBYXL_win', { title: '大型设备' })
  const url = `${base}YiLiaoYW/YiJi/Administration`
  await expect
    .poll(outsideAddress)
    .toContain(`${url}?zggh=${aesStr(session('ZhiGongID'))}&xm=${aesStr('方静宜')}&t=`)
  expect(await (await fetch(outsideAddress()!)).text()).toContain('大型设备效率')
  await buttonWith('分享').click()
  expect(share).toHaveBeenCalledWith({ text: '岚溪驾驶舱', url })

  await hospital.answer('GetYiDongBIUrl', null)
  open('html/YunYingFX/YiDongBI_win', { title: '移动BI' })
  await buttonWith('分享').click()
  expect(share, 'without an address there is nothing to share').toHaveBeenCalledOnce()
})

test('the window of the medical community takes the title of its page', async () => {
  open('html/YunYingFX/YiGongTCX_win')
  await expect.element(screen.getByRole('heading', { name: '医共体运行监测' })).toBeVisible()
})

test.each([
  ['html/YunYingFX/YiLiaoYWSJ_win', 'GetYiLiaoYWSJ_MZ', { XiangMuMC: '门急诊总计', BenRi: 9517 }],
  [
    'html/MyCustom/KeShiGkContainer',
    'GetKeShiGK',
    { ShuJuList: [{ XiangMuMC: '在院人数', XiangMuZhi: 9517 }] }
  ]
])("today's figures in %s go at midnight, even if no new ones load", async (page, action, figures) => {
  await signIn(accounts.leader)
  await hospital.answer(action, [figures])
  open(page)
  await expect.element(text('9517')).toBeVisible()
  await failNext(action)
  const now = Date.now()
  await resumeAt(now + 86_400_000)
  await expect.element(buttonWith('加载失败，点击重试')).toBeVisible()
  expect(text('9517').query()).toBeNull()
  await resumeAt(now)
  vi.useRealTimers()
})

test('on the next day the workload is requested for the new dates only', async () => {
  await signIn(accounts.leader)
  open('html/YunYingFX/KeShiKJYWSYKD_win')
  const asksForTwoDays = () =>
    expect.poll(() => lastAsked('GetYiJiKSGZL')).toMatchObject({ KaiShiRQ: daysAgo(1), JieShuRQ: daysAgo(0) })
  await asksForTwoDays()
  const asked = async () => (await hospital.calls('GetYiJiKSGZL')).length
  const before = await asked()
  const now = Date.now()
  await resumeAt(now + 86_400_000)
  await asksForTwoDays()
  expect(await asked(), 'not for the old ones first').toBe(before + 1)
  expect(screen.getByText(/条件已改/).query()).toBeNull()
  await resumeAt(now)
  vi.useRealTimers()
})

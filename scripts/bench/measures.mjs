import { control, signIn } from '../phone.mjs'
import {
  closeTop,
  longestTaskOfReadingBack,
  longestTaskOfScrolling,
  median,
  openAndClose,
  openAndCloseMany,
  openFirst,
  openRecordTab,
  signInUntilPainted,
  stepUntilPainted,
  tapAnew,
  tapUntilPainted,
  typeUntilPainted,
  usedMemory
} from './timing.mjs'

/** Pages with the user and the taps that open them, and a selector that matches once they can be used. */
const openings = [
  { what: 'critical values', phone: '13811111111', taps: ['危急值'], content: ':is(.row, .nothingDiv)' },
  { what: 'a record', phone: '13811111111', taps: ['患者', '周建国'], content: '.dated-row' },
  { what: "the clinic's queue", phone: '13822222222', taps: ['云门诊'], content: '.row' },
  { what: "the director's report", phone: '13844444444', taps: ['院长日报'], content: '.donut li' },
  {
    what: 'the patients of an alliance',
    phone: '13855555555',
    taps: ['医联体患者'],
    content: '.patient-line'
  }
]

/**
 * Each measure runs in a fresh browser context, four times slower than this machine, and returns a number:
 * milliseconds unless it has a `unit`. `start` is the page to begin with, else the app's first.
 * `onSlowConnection` also slows the network.
 * @typedef {import('playwright').Page} Page
 * @typedef {{ what: string, budget: number, unit?: string, start?: string, onSlowConnection?: boolean, run: (page: Page) => Promise<number> }} Measure
 * @type {Measure[]}
 */
export const measures = [
  {
    what: 'Script for the first page, compressed',
    budget: 90,
    unit: 'KB',
    run: page =>
      page.evaluate(() => {
        const loaded = /** @type {PerformanceResourceTiming[]} */ (performance.getEntriesByType('resource'))
        const scripts = loaded.filter(({ name }) => new URL(name).pathname.endsWith('.js'))
        return scripts.reduce((sum, script) => sum + script.encodedBodySize, 0) / 1000
      })
  },
  {
    what: 'Start to the first page',
    budget: 1000,
    async run(page) {
      const client = await page.context().newCDPSession(page)
      await client.send('Network.clearBrowserCache')
      await page.reload({ waitUntil: 'commit' })
      const isThere = () => document.querySelector('.page-content > *') && performance.now()
      return Number(await (await page.waitForFunction(isThere)).jsonValue())
    }
  },
  {
    what: 'Tap on "登录" to the modules of the home page',
    budget: 1200,
    onSlowConnection: true,
    run: page => signInUntilPainted(page, '13811111111')
  },
  ...openings.flatMap(({ what, phone, taps, content }) => [
    {
      what: `The first opening of ${what}`,
      budget: 1000,
      onSlowConnection: true,
      run: (/** @type {Page} */ page) => openFirst(page, { phone, taps, content })
    },
    {
      what: `The same after ten seconds of rest, over the second: ${what}`,
      budget: 150,
      onSlowConnection: true,
      async run(/** @type {Page} */ page) {
        const first = await openFirst(page, { phone, taps, content, rest: 10_000 })
        await page.waitForTimeout(600)
        await closeTop(page)
        return first - (await median(3, () => openAndClose(page, taps.at(-1) ?? '', content)))
      }
    }
  ]),
  {
    what: 'Tap to a painted window with 50 rows',
    budget: 100,
    start: 'html/Blocks/longLists',
    run: page => median(9, () => openAndClose(page, '50 rows'))
  },
  {
    what: 'Tap to a painted window with 1,000 rows',
    budget: 200,
    start: 'html/Blocks/longLists',
    run: page => median(9, () => openAndClose(page, '1000 rows'))
  },
  ...[
    ['consultations', 'GetHuiZhenBRList', '会诊病人'],
    ['operations', 'GetMingRiSSBRList', '手术安排'],
    ['discharged patients', 'GetChuYuanBrList', '近月出院']
  ].map(([rows, action, module]) => ({
    what: `Tap to a painted list of 1,000 ${rows}`,
    budget: 200,
    async run(/** @type {Page} */ page) {
      await control(page.url(), 'answer', action, Array.from({ length: 1000 }, listedPatient), 9)
      await signIn(page, '13811111111')
      await tapUntilPainted(page, '全部', '.module')
      return median(9, () => openAndClose(page, module))
    }
  })),
  {
    what: 'Tap on a patient to the painted record',
    budget: 100,
    async run(page) {
      await signIn(page, '13811111111')
      await page.getByRole('tab', { name: '患者' }).tap()
      return median(9, () => openAndClose(page, '周建国', '.footer_model'))
    }
  },
  {
    what: 'Tap on a tab to 500 painted orders',
    budget: 200,
    async run(page) {
      const order = { YiZhuMC: '0.9%氯化钠注射液', DanCiJL: '100.00', YiZhuLB: '药品', TingZhiQK: '未停' }
      const orders = Array.from({ length: 500 }, (_, n) => ({ ...order, YiZhuZH: n >> 1 }))
      await control(page.url(), 'answer', 'GetYiZhuXX', orders, 5)
      return openRecordTab(page, '医嘱', '.order-row')
    }
  },
  {
    what: 'Tap on a tab to a painted chart of four weeks of signs',
    budget: 200,
    async run(page) {
      const every4Hours = (/** @type {number} */ value) =>
        Array.from({ length: 168 }, (_, n) => ({ XShuZhi: 1.7e9 + n * 14_400, ShuZhi: value + (n % 3) }))
      const signs = { TiWenList: every4Hours(36), MaiBoList: every4Hours(80), HuXiList: every4Hours(18) }
      await control(page.url(), 'answer', 'GetTiZhenXX', [signs], 5)
      return openRecordTab(page, '体征', '.chart :is(svg, canvas)')
    }
  },
  {
    what: 'The longest task while 1,000 rows scroll',
    budget: 50,
    start: 'html/Blocks/longLists',
    async run(page) {
      await tapUntilPainted(page, '1000 rows')
      return median(3, () => page.evaluate(longestTaskOfScrolling, 'rows_frm'))
    }
  },
  {
    what: 'The longest task while 650 patients scroll',
    budget: 50,
    async run(page) {
      await signIn(page, '13800008002')
      await page.getByRole('tab', { name: '患者' }).tap()
      await page.getByRole('button', { name: '科室', exact: true }).tap()
      await page.getByRole('radio', { name: '全部病人' }).tap()
      await page.getByText('全部病人 ：650人').waitFor()
      return median(3, () => page.evaluate(longestTaskOfScrolling, 'InPatientList_frm'))
    }
  },
  {
    what: 'A key to the painted matches among 5,000 people',
    budget: 100,
    async run(page) {
      const people = Array.from({ length: 5000 }, (_, n) => ({ XingMing: `张三${n}`, PinYinMa: `ZS${n}` }))
      await control(page.url(), 'answer', 'GetTongXunLu', people)
      await signIn(page, '13811111111')
      await page.getByRole('tab', { name: '联系人' }).tap()
      await page.getByRole('button', { name: '找人' }).tap()
      await page.waitForTimeout(600)
      return median(9, () => page.evaluate(typeUntilPainted, 'z'))
    }
  },
  {
    what: 'Tap to a painted registry of 2,000 patients',
    budget: 200,
    async run(page) {
      const patients = Array.from({ length: 2000 }, (_, n) => ({
        XingMing: `张三${n}`,
        PinYinMa: String.fromCharCode(65 + n / 80),
        BiaoQian: '0||2'
      }))
      await control(page.url(), 'answer', 'GetBingRenLB', patients, 9)
      await signIn(page, '13855555555')
      return median(9, () => openAndClose(page, '医联体患者', '.patient-line'))
    }
  },
  {
    what: 'The pause after a key to the painted matches among 20,000 drugs',
    budget: 100,
    async run(page) {
      const drugs = Array.from({ length: 20_000 }, (_, n) => ({
        YaoPinMC: `阿莫西林胶囊${n}`,
        GuiGe: '0.25g*24粒/盒',
        ChanDiMC: '云溪制药',
        YaoPinJG: 7.9,
        PinYinMa: `AMXLJN${n}`
      }))
      await control(page.url(), 'answer', 'GetYaoPin', drugs)
      await signIn(page, '13822222222')
      await page.getByRole('tab', { name: '患者' }).waitFor()
      const detail = { address: 'html/YiDongZj/ydzj_M_YaoPingContainer' }
      await page.evaluate(detail => dispatchEvent(new CustomEvent('open-page', { detail })), detail)
      await page.locator('input:focus').waitFor()
      return (await median(9, () => page.evaluate(typeUntilPainted, 'xl'))) - 500
    }
  },
  {
    what: 'The longest task while a chat goes back 1,000 messages',
    budget: 50,
    async run(page) {
      const to = { conversationType: 'PRIVATE', targetId: '0020_1003' }
      for (let n = 0; n < 1000; n++) {
        const content = { text: `第${n}条：血压平稳，继续观察[收到]`, extra: '{"sendName":"顾明哲"}' }
        await control(page.url(), 'chatAs', '0020_1001', 'send', to, { objectName: 'RC:TxtMsg', content })
      }
      await signIn(page, '13811111111')
      await page.getByRole('button', { name: '消息', exact: true }).tap()
      await page.getByRole('button', { name: '会话消息' }).tap()
      return median(3, async () => {
        await tapAnew(page, '顾明哲', '.batch')
        await page.waitForTimeout(600)
        const longest = await page.evaluate(longestTaskOfReadingBack)
        await closeTop(page)
        return longest
      })
    }
  },
  {
    what: "An answer to the painted donuts of the director's report",
    budget: 300,
    async run(page) {
      await signIn(page, '13844444444')
      await page.getByRole('button', { name: '院长日报' }).tap()
      await page.locator('.donut li').first().waitFor()
      return median(9, () => page.evaluate(stepUntilPainted))
    }
  },
  {
    what: 'The tenth window over the first',
    budget: 1.25,
    unit: 'times',
    start: 'html/Blocks/longLists',
    // Several short rounds, because the machine's speed may change between the first window and the tenth.
    run: page =>
      median(3, async () => {
        const first = await median(5, () => openAndClose(page, '50 rows'))
        await tapAnew(page, '50 rows')
        for (let depth = 2; depth < 10; depth++) await tapAnew(page, '1床')
        const tenth = await median(5, () => openAndClose(page, '1床'))
        for (let depth = 9; depth > 0; depth--) await closeTop(page)
        return tenth / first
      })
  },
  {
    what: 'Memory after 50 windows over that before',
    budget: 1.1,
    unit: 'times',
    start: 'html/Blocks/longLists',
    async run(page) {
      // The first 50 windows also leave compiled code behind.
      await page.evaluate(openAndCloseMany, 50)
      const before = await usedMemory(page)
      await page.evaluate(openAndCloseMany, 50)
      return (await usedMemory(page)) / before
    }
  }
]

/** A row for the lists of consultations, operations and discharged patients. */
function listedPatient(/** @type {unknown} */ _, /** @type {number} */ n) {
  const time = '/Date(1700000000000+0800)/'
  const person = {
    BingRenID: n,
    BingAnHao: 900_000 + n,
    BingRenXM: `张三${n}`,
    XingBie: '男',
    NianLing: '58岁'
  }
  const stay = { ChuangHao: n % 60, KeShiID: n % 8, RuYuanZD: '冠心病', RuYuanRQ: time, ChuYuanRQ: time }
  const operation = {
    KeShiMC: '心血管内科',
    ZhenDuan: '冠心病',
    ShouShuMC: '冠状动脉造影术',
    ZhuDaoYSXM: '顾明哲'
  }
  const consultation = { JiZhenBZ: 1, ShenQingSJ: time, ShenQingKSMC: '骨科', YaoQingKSMC: '心血管内科' }
  return { ...person, ...stay, ...operation, ...consultation }
}

import { callControl, signIn } from '../phone.mjs'
import {
  closeTopWindow,
  measureLongestChatScrollTask,
  measureLongestScrollTask,
  measureMedian,
  measureOpening,
  openAndCloseMany,
  measureFirstOpening,
  measureRecordTab,
  measureSignInToPaint,
  measureDayChangeToPaint,
  measureTapAfterPause,
  measureTapToPaint,
  measureTypingToPaint,
  measureUsedMemory
} from './timing.mjs'

/** Pages with the user and the taps that open them, and a selector that matches once they can be used. */
const pageOpenings = [
  {
    title: 'critical values',
    phone: '13811111111',
    taps: ['危急值'],
    contentSelector: ':is(.row, .nothingDiv)'
  },
  { title: 'a record', phone: '13811111111', taps: ['患者', '周建国'], contentSelector: '.dated-row' },
  { title: "the clinic's queue", phone: '13822222222', taps: ['云门诊'], contentSelector: '.row' },
  { title: "the director's report", phone: '13844444444', taps: ['院长日报'], contentSelector: '.donut li' },
  {
    title: 'the patients of an alliance',
    phone: '13855555555',
    taps: ['医联体患者'],
    contentSelector: '.patient-line'
  }
]

/**
 * Each measure runs in a fresh browser context, four times slower than this machine, and returns a number:
 * milliseconds unless it has a `unit`. `startPage` is the page to begin with, else the app's first.
 * `onSlowConnection` also slows the network.
 * @typedef {import('playwright').Page} Page
 * @typedef {{ title: string, budget: number, unit?: string, startPage?: string, onSlowConnection?: boolean, run: (page: Page) => Promise<number> }} Measure
 * @type {Measure[]}
 */
export const measures = [
  {
    title: 'Script for the first page, compressed',
    budget: 90,
    unit: 'KB',
    run: page =>
      page.evaluate(() => {
        const resources = /** @type {PerformanceResourceTiming[]} */ (
          performance.getEntriesByType('resource')
        )
        const scripts = resources.filter(({ name }) => new URL(name).pathname.endsWith('.js'))
        return scripts.reduce((sum, script) => sum + script.encodedBodySize, 0) / 1000
      })
  },
  {
    title: 'Start to the first page',
    budget: 1000,
    async run(page) {
      const client = await page.context().newCDPSession(page)
      await client.send('Network.clearBrowserCache')
      await page.reload({ waitUntil: 'commit' })
      const timeWhenPainted = () => document.querySelector('.page-content > *') && performance.now()
      return Number(await (await page.waitForFunction(timeWhenPainted)).jsonValue())
    }
  },
  {
    title: 'Tap on "登录" to the modules of the home page',
    budget: 1200,
    onSlowConnection: true,
    run: page => measureSignInToPaint(page, '13811111111')
  },
  ...pageOpenings.flatMap(({ title, phone, taps, contentSelector }) => [
    {
      title: `The first opening of ${title}`,
      budget: 1000,
      onSlowConnection: true,
      run: (/** @type {Page} */ page) => measureFirstOpening(page, { phone, taps, contentSelector })
    },
    {
      title: `The same after ten seconds of rest, over the second: ${title}`,
      budget: 150,
      onSlowConnection: true,
      async run(/** @type {Page} */ page) {
        const firstTime = await measureFirstOpening(page, { phone, taps, contentSelector, restTime: 10_000 })
        await page.waitForTimeout(600)
        await closeTopWindow(page)
        return (
          firstTime - (await measureMedian(3, () => measureOpening(page, taps.at(-1) ?? '', contentSelector)))
        )
      }
    }
  ]),
  {
    title: 'Tap to a painted window with 50 rows',
    budget: 100,
    startPage: 'html/Blocks/longLists',
    run: page => measureMedian(9, () => measureOpening(page, '50 rows'))
  },
  {
    title: 'Tap to a painted window with 1,000 rows',
    budget: 200,
    startPage: 'html/Blocks/longLists',
    run: page => measureMedian(9, () => measureOpening(page, '1000 rows'))
  },
  ...[
    ['consultations', 'GetHuiZhenBRList', '会诊病人'],
    ['operations', 'GetMingRiSSBRList', '手术安排'],
    ['discharged patients', 'GetChuYuanBrList', '近月出院']
  ].map(([rowKind, action, moduleName]) => ({
    title: `Tap to a painted list of 1,000 ${rowKind}`,
    budget: 200,
    async run(/** @type {Page} */ page) {
      await callControl(page.url(), 'answer', action, Array.from({ length: 1000 }, createListedPatient), 9)
      await signIn(page, '13811111111')
      await measureTapToPaint(page, '全部', '.module')
      return measureMedian(9, () => measureOpening(page, moduleName))
    }
  })),
  {
    title: 'Tap on a patient to the painted record',
    budget: 100,
    async run(page) {
      await signIn(page, '13811111111')
      await page.getByRole('tab', { name: '患者' }).tap()
      return measureMedian(9, () => measureOpening(page, '周建国', '.footer_model'))
    }
  },
  {
    title: 'Tap on a tab to 500 painted orders',
    budget: 200,
    async run(page) {
      const order = { YiZhuMC: '0.9%氯化钠注射液', DanCiJL: '100.00', YiZhuLB: '药品', TingZhiQK: '未停' }
      const orders = Array.from({ length: 500 }, (_, index) => ({ ...order, YiZhuZH: index >> 1 }))
      await callControl(page.url(), 'answer', 'GetYiZhuXX', orders, 5)
      return measureRecordTab(page, '医嘱', '.order-row')
    }
  },
  {
    title: 'Tap on a tab to a painted chart of four weeks of signs',
    budget: 200,
    async run(page) {
      const createReadings = (/** @type {number} */ value) =>
        Array.from({ length: 168 }, (_, index) => ({
          XShuZhi: 1.7e9 + index * 14_400,
          ShuZhi: value + (index % 3)
        }))
      const signs = {
        TiWenList: createReadings(36),
        MaiBoList: createReadings(80),
        HuXiList: createReadings(18)
      }
      await callControl(page.url(), 'answer', 'GetTiZhenXX', [signs], 5)
      return measureRecordTab(page, '体征', '.chart :is(svg, canvas)')
    }
  },
  {
    title: 'The longest task while 1,000 rows scroll',
    budget: 50,
    startPage: 'html/Blocks/longLists',
    async run(page) {
      await measureTapToPaint(page, '1000 rows')
      return measureMedian(3, () => page.evaluate(measureLongestScrollTask, 'rows_frm'))
    }
  },
  {
    title: 'The longest task while 650 patients scroll',
    budget: 50,
    async run(page) {
      await signIn(page, '13800008002')
      await page.getByRole('tab', { name: '患者' }).tap()
      await page.getByRole('button', { name: '科室', exact: true }).tap()
      await page.getByRole('radio', { name: '全部病人' }).tap()
      await page.getByText('全部病人 ：650人').waitFor()
      return measureMedian(3, () => page.evaluate(measureLongestScrollTask, 'InPatientList_frm'))
    }
  },
  {
    title: 'A key to the painted matches among 5,000 people',
    budget: 100,
    async run(page) {
      const people = Array.from({ length: 5000 }, (_, index) => ({
        XingMing: `张三${index}`,
        PinYinMa: `ZS${index}`
      }))
      await callControl(page.url(), 'answer', 'GetTongXunLu', people)
      await signIn(page, '13811111111')
      await page.getByRole('tab', { name: '联系人' }).tap()
      await page.getByRole('button', { name: '找人' }).tap()
      await page.waitForTimeout(600)
      return measureMedian(9, () => page.evaluate(measureTypingToPaint, 'z'))
    }
  },
  {
    title: 'Tap to a painted registry of 2,000 patients',
    budget: 200,
    async run(page) {
      const patients = Array.from({ length: 2000 }, (_, index) => ({
        XingMing: `张三${index}`,
        PinYinMa: String.fromCharCode(65 + index / 80),
        BiaoQian: '0||2'
      }))
      await callControl(page.url(), 'answer', 'GetBingRenLB', patients, 9)
      await signIn(page, '13855555555')
      return measureMedian(9, () => measureOpening(page, '医联体患者', '.patient-line'))
    }
  },
  {
    title: 'The pause after a key to the painted matches among 20,000 drugs',
    budget: 100,
    async run(page) {
      const drugs = Array.from({ length: 20_000 }, (_, index) => ({
        YaoPinMC: `阿莫西林胶囊${index}`,
        GuiGe: '0.25g*24粒/盒',
        ChanDiMC: '云溪制药',
        YaoPinJG: 7.9,
        PinYinMa: `AMXLJN${index}`
      }))
      await callControl(page.url(), 'answer', 'GetYaoPin', drugs)
      await signIn(page, '13822222222')
      await page.getByRole('tab', { name: '患者' }).waitFor()
      const detail = { address: 'html/YiDongZj/ydzj_M_YaoPingContainer' }
      await page.evaluate(detail => dispatchEvent(new CustomEvent('open-page', { detail })), detail)
      await page.locator('input:focus').waitFor()
      return (await measureMedian(9, () => page.evaluate(measureTypingToPaint, 'xl'))) - 500
    }
  },
  {
    title: 'The longest task while a chat goes back 1,000 messages',
    budget: 50,
    async run(page) {
      const conversation = { conversationType: 'PRIVATE', targetId: '0020_1003' }
      for (let messageIndex = 0; messageIndex < 1000; messageIndex++) {
        const content = {
          text: `第${messageIndex}条：血压平稳，继续观察[收到]`,
          extra: '{"sendName":"顾明哲"}'
        }
        await callControl(page.url(), 'chatAs', '0020_1001', 'send', conversation, {
          objectName: 'RC:TxtMsg',
          content
        })
      }
      await signIn(page, '13811111111')
      await page.getByRole('button', { name: '消息', exact: true }).tap()
      await page.getByRole('button', { name: '会话消息' }).tap()
      return measureMedian(3, async () => {
        await measureTapAfterPause(page, '顾明哲', '.batch')
        await page.waitForTimeout(600)
        const longestTask = await page.evaluate(measureLongestChatScrollTask)
        await closeTopWindow(page)
        return longestTask
      })
    }
  },
  {
    title: "An answer to the painted donuts of the director's report",
    budget: 300,
    async run(page) {
      await signIn(page, '13844444444')
      await page.getByRole('button', { name: '院长日报' }).tap()
      await page.locator('.donut li').first().waitFor()
      return measureMedian(9, () => page.evaluate(measureDayChangeToPaint))
    }
  },
  {
    title: 'The tenth window over the first',
    budget: 1.25,
    unit: 'times',
    startPage: 'html/Blocks/longLists',
    // Several short rounds, because the machine's speed may change between the first window and the tenth.
    run: page =>
      measureMedian(3, async () => {
        const firstTime = await measureMedian(5, () => measureOpening(page, '50 rows'))
        await measureTapAfterPause(page, '50 rows')
        for (let depth = 2; depth < 10; depth++) await measureTapAfterPause(page, '1床')
        const tenthTime = await measureMedian(5, () => measureOpening(page, '1床'))
        for (let depth = 9; depth > 0; depth--) await closeTopWindow(page)
        return tenthTime / firstTime
      })
  },
  {
    title: 'Memory after 50 windows over that before',
    budget: 1.1,
    unit: 'times',
    startPage: 'html/Blocks/longLists',
    async run(page) {
      // The first 50 windows also leave compiled code behind.
      await page.evaluate(openAndCloseMany, 50)
      const memoryBefore = await measureUsedMemory(page)
      await page.evaluate(openAndCloseMany, 50)
      return (await measureUsedMemory(page)) / memoryBefore
    }
  }
]

/** A row for the lists of consultations, operations and discharged patients. */
function createListedPatient(/** @type {unknown} */ _, /** @type {number} */ index) {
  const time = '/Date(1700000000000+0800)/'
  const personFields = {
    BingRenID: index,
    BingAnHao: 900_000 + index,
    BingRenXM: `张三${index}`,
    XingBie: '男',
    NianLing: '58岁'
  }
  const stayFields = {
    ChuangHao: index % 60,
    KeShiID: index % 8,
    RuYuanZD: '冠心病',
    RuYuanRQ: time,
    ChuYuanRQ: time
  }
  const operationFields = {
    KeShiMC: '心血管内科',
    ZhenDuan: '冠心病',
    ShouShuMC: '冠状动脉造影术',
    ZhuDaoYSXM: '顾明哲'
  }
  const consultationFields = {
    JiZhenBZ: 1,
    ShenQingSJ: time,
    ShenQingKSMC: '骨科',
    YaoQingKSMC: '心血管内科'
  }
  return { ...personFields, ...stayFields, ...operationFields, ...consultationFields }
}

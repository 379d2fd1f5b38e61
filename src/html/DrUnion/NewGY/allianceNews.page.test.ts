import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { getCurrentDate } from '@/script/dates'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { startAlliance } from '../../../../test/alliance'
import { chooseDays } from '../../../../test/lists'
import { row, shows, tab, tap } from '../../../../test/screen'

const { hospital, signIn, open, lastAsked } = await startAlliance()
await signIn()

const requestedPageNumbers = async () =>
  (await hospital.calls('GetWeiJiZhiList')).map(call => call.currentPage)
const createCriticalValues = (itemName: string, count: number) => ({
  Data: Array.from({ length: count }, (_, index) => ({
    床位: index + 1,
    姓名: '周建国',
    项目名称: `${itemName}${index + 1}`,
    推送日期: getCurrentDate(true),
    病人ID: 2601001,
    样本号: `${itemName}${index + 1}`
  }))
})

test('critical values come in pages, each opens its own report, and only their push reloads', async () => {
  await hospital.answer('GetWeiJiZhiList', createCriticalValues('钾', 30), 1)
  open('html/DrUnion/NewGY/WeijizhiMessContainer')
  await expect.element(row('钾3')).toHaveTextContent('今天')
  await hospital.answer('GetWeiJiZhiList', createCriticalValues('钠', 9), 1)
  const scroller = row('钾3').element().closest('.page')!
  const scrollsTo = (text: string, top: number) =>
    expect.poll(() => (scroller.scrollTo({ top }), row(text).query())).toBeTruthy()
  await scrollsTo('钠9', 9999)
  await scrollsTo('钾3', 0)

  storage.set('JiuZhenID', 'of an outpatient')
  await row('钾3').click()
  await shows('3床 周*国 钾3')
  await expect
    .poll(() => lastAsked('GetJianYanBGMX'))
    .toMatchObject({ 病人ID: 2601001, YangBenHao: '钾3', JiuZhenID: '' })
  await tap('返回')

  const answerWithoutBed = { Data: [{ ...createCriticalValues('钙', 1).Data[0], 床位: null }] }
  await hospital.answer('GetWeiJiZhiList', answerWithoutBed, 1)
  sendEvent('ajpushMessEvent', { type: '医学资讯' })
  sendEvent('ajpushMessEvent', { type: '危机值推送' })
  await expect.element(row('钙1')).toHaveTextContent('今天 周建国 [钙1]')
  expect(await requestedPageNumbers()).toEqual([1, 2, 1])
})

test('the table waits for the chart and never shows the numbers of an earlier range', async () => {
  const otherServices = { YuYueJCList: null, YuYueZYList: null, YuYueFYList: null }
  storage.set('ZhuanZhenList', [{ YuYueGHList: [{ SheQuMC: '上次的社区', RenCi: 1 }], ...otherServices }])
  await hospital.hold('GetZhuanZhenList')
  open('html/DrUnion/NewGY/ShuJuTJ_win')
  await expect.poll(() => lastAsked('GetZhuanZhenList')).toMatchObject({ JieShuSJ: getCurrentDate() })
  // By script, because the loading indicator covers the tabs.
  ;(tab('表格').element() as HTMLElement).click()
  expect(storage.get('ZhuanZhenList')).toBeFalsy()
  await hospital.release('GetZhuanZhenList', 0)
  const examSection = screen.getByRole('region', { name: '检查预约' })
  await expect.element(examSection).toHaveTextContent('槐荫社区卫生服务中心')

  await hospital.fail('GetZhuanZhenList', { status: 500 }, 2)
  chooseDays('2020-01-01', '2020-01-31')
  await expect.element(examSection).not.toBeInTheDocument()
  await expect.poll(async () => (await hospital.calls('GetZhuanZhenList')).length).toBe(3)
  for (const callIndex of [1, 2]) await hospital.release('GetZhuanZhenList', callIndex)
  await tap('加载失败，点击重试')
  await hospital.release('GetZhuanZhenList', 3)
  await expect.element(examSection).toHaveTextContent('槐荫社区卫生服务中心0')
})

test('an article opens from the list and runs no scripts', async () => {
  await hospital.answer(
    'GetYLTZiXunNR',
    { NeiRong: '<p>正文</p><img src="x" onerror="document.title = 1">' },
    1
  )
  open('html/DrUnion/NewGY/ZiXunListContainer')
  await row('流感').click()
  await shows('正文')
  expect(document.querySelector('[onerror]')).toBeNull()
  expect(await lastAsked('GetYLTZiXunNR')).toEqual({ NeiRongID: 2 })
})

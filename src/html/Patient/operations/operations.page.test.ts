import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { drag } from '@/kit/testing'
import { dialogs } from '@/shell/dialogs'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import {
  chooseDays,
  countLine,
  rehabilitation,
  rows,
  startLists,
  twoCampusDoctor
} from '../../../../test/lists'
import { buttonWith, shows, tab } from '../../../../test/screen'

const { hospital, signIn, open, lastAsked, failNext, resumeAt } = await startLists()
const shownCounts = () =>
  [...document.querySelectorAll('.day-counts button')].map(button => button.textContent.trim())

test('only today shows how many are done; another campus keeps the day, and its counts can be retried after a failure', async () => {
  await signIn(twoCampusDoctor)
  open('html/Patient/MingRiSSBR_win')
  await expect.poll(shownCounts).toEqual([expect.stringMatching(/^手术病人人数：\d+$/)])
  await expect.poll(() => rows()[0]).toMatch(/手术室:(\d号手术间|导管室|内镜中心)/)

  await hospital.answer('GetShouShuTJ', { ZongShu: 3, YiZuo: 0, WeiZuo: '3' })
  await tab('今日').click()
  await expect.poll(shownCounts).toEqual(['手术病人人数：3', '已做: 0', '未做: 3'])

  await failNext('GetShouShuTJ')
  await tab('桐川院区').click()
  await expect.poll(() => lastAsked('GetMingRiSSBRList')).toEqual({ ShiJianDLX: 0, YuanQuMC: '2' })
  await buttonWith('人数加载失败，点击重试').click()
  await expect.poll(shownCounts).toHaveLength(3)
})

test.each([
  ['MingRiSSBR_win', 'GetShouShuTJ', (YiZuo: number) => ({ YiZuo })],
  ['GongLiMingRiSSBR_win', 'GetShouShuDJTJList', (YiZuo: number) => [{ XiangMuMC: '手术病人总数', YiZuo }]]
])('the counts of %s reload with its rows', async (windowName, action, answerWith) => {
  await signIn()
  await hospital.answer(action, answerWith(0), 2)
  open(`html/Patient/${windowName}`)
  await tab('今日').click()
  await expect.poll(shownCounts).toContain('已做: 0')
  await hospital.answer(action, answerWith(7))
  await drag(screen.getByRole('listitem').first(), 0, 300)
  await expect.poll(shownCounts).toContain('已做: 7')
})

test('the register has its own day codes and its total among the theatres; opening a row clears the previous patient', async () => {
  await signIn()
  storage.set('Empi', 'of somebody else')
  const RuYuanRQ = `/Date(${new Date(2023, 10, 15, 6, 13).getTime()}+0800)/`
  await hospital.answer('GetShouShuDJList', [{ Name: '甲', BED: 12, RuYuanRQ, Token: 'x', ZhuYuanBZ: '0' }])
  await hospital.answer('GetShouShuDJTJList', [
    { XiangMuMC: '1号', ZongShu: 2 },
    { XiangMuMC: '手术病人总数', ZongShu: 5 },
    { XiangMuMC: '2号', ZongShu: 3 }
  ])
  open('html/Patient/GongLiMingRiSSBR_win')
  await buttonWith(/手术病人人数：\s*5/).click()
  expect(dialogs[0]).toMatchObject({ title: '总数(其中部分手术室)', buttons: ['1号: 2', '2号: 3'] })
  await buttonWith('关闭').click()
  await buttonWith(/12床/).click()
  expect(await lastAsked('GetShouShuDJList')).toEqual({ LeiBie: '0', ZhiGongGH: storage.get('ZhiGongID') })
  expect((['Empi', 'ZhuYuanBZ', 'RuYuanRQ'] as const).map(key => storage.get(key))).toEqual([
    '',
    '',
    '2023/11/15 06:13'
  ])
  expect(storage.get('Token')).not.toBe('x')
})

const dateFields = ['KaiShiRQ', 'JieShuRQ']
test.each([
  ['ShouShuBRList_win', '日期,科室', '手术病人列表', [...dateFields, 'KeShiID']],
  ['ShouShuBRList_win', '科室', '明日手术病人列表', ['KeShiID']],
  ['ShouShuBRList_win', '日期, 科室', '手术病人列表', dateFields],
  ['ShouShuBRList_win', '', '明日手术病人列表', []],
  ['GongLiShouShuBRList_win', '科室', '公立手术病人列表', ['KeShiID', 'LeiBie', 'ZhiGongGH']]
])('%s with the setting "%s"', async (windowName, setting, title, fields) => {
  await signIn()
  storage.set('YiYuanDZCS', JSON.stringify({ 手术病人列表过滤: setting }))
  open(`html/Patient/${windowName}`)
  await expect.poll(countLine).toMatch(/^手术病人人数：\d+$/)
  await expect.element(screen.getByRole('heading', { name: title, exact: true })).toBeVisible()
  const action = windowName.startsWith('GongLi') ? 'GetShouShuDJList' : 'GetMingRiSSBRList'
  const previousCount = (await hospital.calls(action)).length
  // Sends what the pickers of another window would send.
  chooseDays('2026-03-01', '2026-03-05')
  await expect.poll(() => hospital.calls(action)).toHaveLength(previousCount + 1)
  sendEvent('changeKeShi', rehabilitation)
  await expect.poll(() => hospital.calls(action)).toHaveLength(previousCount + 2)
  for (const params of (await hospital.calls(action)).slice(previousCount - 1))
    expect(Object.keys(params as object)).toEqual(fields)
  expect(screen.getByRole('search').elements()).toHaveLength(setting ? 0 : 1)
})

test('a campus whose departments fail to load has no list; a retry loads it for the days chosen meanwhile', async () => {
  await signIn(twoCampusDoctor)
  await hospital.answer('GetMingRiSSBRList', [{ BingRenXM: '甲' }])
  open('html/Patient/ShouShuBRList_win')
  await expect.poll(countLine).toBe('心血管内科  手术病人人数：1')

  await failNext('GetYongHuKS')
  await tab('桐川院区').click()
  await expect.poll(rows).toEqual([])
  expect(countLine()).toBe('')
  chooseDays('2026-03-01', '2026-03-05')
  await buttonWith('加载失败，点击重试').click()
  await expect.poll(countLine).toBe('康复医学科  手术病人人数：0')
  expect(await lastAsked('GetMingRiSSBRList')).toEqual({
    KaiShiRQ: '2026-03-01',
    JieShuRQ: '2026-03-05',
    KeShiID: rehabilitation.KeShiID,
    YuanQuMC: '2'
  })

  await tab('松岗院区').click()
  await expect.poll(countLine).toMatch(/^心血管内科/)
  expect(await lastAsked('GetMingRiSSBRList')).toMatchObject({ KaiShiRQ: '2026-03-01', YuanQuMC: '1' })
})

test('while the departments of another campus load, neither rows nor departments of the first one show', async () => {
  await signIn(twoCampusDoctor)
  await hospital.answer('GetMingRiSSBRList', [{ BingRenXM: '甲' }])
  open('html/Patient/ShouShuBRList_win')
  await expect.poll(countLine).toBe('心血管内科  手术病人人数：1')
  await hospital.hold('GetYongHuKS', 1)
  await tab('桐川院区').click()
  expect(rows()).toEqual([])
  await buttonWith('科室').click()
  expect(screen.getByText('呼吸与危重症医学科').query()).toBeNull()
  await hospital.release('GetYongHuKS', 0)
  await expect.poll(countLine).toMatch(/^康复医学科/)
})

test.each([
  ['MingRiSSBR_win', 'GetMingRiSSBRList', 'GetShouShuTJ'],
  ['GongLiMingRiSSBR_win', 'GetShouShuDJList', 'GetShouShuDJTJList']
])(
  'on the next day %s clears the rows and counts of the day before, even if no new ones load',
  async (windowName, listAction, countsAction) => {
    await signIn()
    await hospital.answer(listAction, [{ BingRenXM: '王测试', Name: '王测试' }])
    open(`html/Patient/${windowName}`)
    await expect.poll(rows).toHaveLength(1)
    await expect.poll(shownCounts).toEqual([expect.stringMatching(/\d/)])

    await failNext(listAction)
    await hospital.hold(countsAction, 1)
    const now = Date.now()
    await resumeAt(now + 86_400_000)
    await expect.element(buttonWith('加载失败，点击重试')).toBeVisible()
    expect(rows()).toEqual([])
    expect(shownCounts()).toEqual(['手术病人人数：'])
    await resumeAt(now)
    vi.useRealTimers()
  }
)

test('choosing another day clears the rows at once and shows that new ones are loading', async () => {
  await signIn()
  open('html/Patient/MingRiSSBR_win')
  await expect.poll(rows).not.toEqual([])
  await expect.poll(shownCounts).toEqual([expect.stringMatching(/\d/)])
  await hospital.hold('GetMingRiSSBRList')
  await hospital.answer('GetShouShuTJ', { ZongShu: 777 })
  await tab('昨日').click()
  await expect.poll(shownCounts).toEqual(['手术病人人数：777'])
  await shows('加载中...')
  expect(rows()).toEqual([])
  await hospital.release('GetMingRiSSBRList', 0)
  await expect.poll(rows).not.toEqual([])
})

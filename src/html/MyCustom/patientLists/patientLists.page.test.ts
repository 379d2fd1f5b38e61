import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { storage } from '@/shell/storage'
import { accounts } from '../../../../test/app'
import {
  cardiology,
  chooseDays,
  countLine,
  rehabilitation,
  rows,
  startLists,
  twoCampusDoctor
} from '../../../../test/lists'
import { buttonWith, tab } from '../../../../test/screen'

const { hospital, signIn, open, lastAsked, failNext } = await startLists()
const KeShiIDs = [rehabilitation.KeShiID]

test.each([
  ['24hRuYuanBRContainer', 'GetDangRiZYBRList', '24h入院人数', '2'],
  ['ZaiYuan30TYSBR_win', 'GetZaiYuan30TYSBRList', '在院30天以上人数', '2'],
  ['ChuYuanBR_win', 'GetChuYuanBRList', '明日出院病人人数', { KeShiIDs }],
  ['YuYueBR_win', 'GetYuYueBRList', '预约病人人数', { KeShiIDs, YuanQuMC: '2' }],
  [
    'SiWangBR_win',
    'GetSiWangBRList',
    '死亡病人人数',
    { KaiShiSJ: '2026-03-01', JieShuSJ: '2026-03-05', KeShiIDs, YuanQuMC: '2' }
  ],
  [
    'WeiZhongBR_win',
    'GetWeiZhongBRList',
    '住院危重病人人数',
    { KaiShiSJ: '20260301', JieShuSJ: '20260305', YuanQuMC: '2' }
  ]
])(
  '%s asks for the other campus, and keeps nothing of the first when that fails',
  async (windowName, action, label, expectedParams) => {
    await signIn(twoCampusDoctor)
    await hospital.answer(action, [{}, { BingRenXM: null, ChuangHao: 7, RuYuanRQ: null }], 2)
    open(`html/MyCustom/${windowName}`, { title: '列表' })
    await expect.poll(countLine).toBe(`${label}：2`)
    expect(rows().join()).not.toMatch(/undefined|null|NaN/)
    if (buttonWith(/开始时间/).query()) {
      chooseDays('2026-03-01', '2026-03-05')
      await expect.poll(async () => JSON.stringify(await lastAsked(action))).toMatch(/2026-?03-?05/)
    }

    await failNext(action)
    await tab('桐川院区').click()
    await expect.poll(countLine).toBe('')
    expect(rows()).toEqual([])
    await expect.poll(() => lastAsked(action)).toEqual(expectedParams)
    await buttonWith('加载失败，点击重试').click()
    await expect.poll(countLine).toMatch(/：\d+$/)
  }
)

test('admissions are searched by the beginning of the bed number, and only those found are counted', async () => {
  await signIn()
  await hospital.answer('GetDangRiZYBRList', [
    { ChuangHao: 12, BingRenID: 'a' },
    { ChuangHao: '312' },
    { ChuangHao: '120' },
    {}
  ])
  open('html/MyCustom/24hRuYuanBRContainer')
  await screen.getByRole('textbox').fill('12')
  await expect.poll(rows).toEqual(['12', '120'])
  await expect.poll(countLine).toBe('24h入院人数：2')
  expect(await lastAsked('GetDangRiZYBRList')).toEqual({})
  await buttonWith('清除').click()
  await expect.poll(countLine).toBe('24h入院人数：4')
  await buttonWith(/12/).first().click()
  expect(storage.get('病人ID')).toBe('a')
})

test('a user without departments sees no count of deaths, not even 0', async () => {
  await signIn(accounts.wardDoctor, [])
  open('html/MyCustom/SiWangBR_win', { title: '死亡病人' })
  await expect.element(screen.getByAltText('暂无数据')).toBeVisible()
  expect(countLine()).toBe('')
})

test('a column that is cut off at the edge is covered, because half an admission number reads as a bed', async () => {
  await signIn()
  await hospital.answer('GetWeiZhongBRList', [{ ZhuYuanHao: '00010022', ChuangHao: '02' }])
  open('html/MyCustom/WeiZhongBR_win', { title: '危重病人' })
  const admissionHeading = screen.getByText('住院号', { exact: true })
  await expect.element(admissionHeading).toBeVisible()
  const isColumnCovered = () =>
    getComputedStyle(admissionHeading.element(), '::after').visibility === 'visible'
  const scroller = admissionHeading.element().closest('.page')!
  for (const [scrollLeft, isCovered] of [
    [120, false],
    [190, true],
    [0, false]
  ] as const) {
    scroller.scrollLeft = scrollLeft
    await expect.poll(isColumnCovered).toBe(isCovered)
  }
})

test('the bar counts the handovers of its department; without a department the window can still be closed', async () => {
  await signIn()
  await hospital.answer('GetWeiZhongBRJJBList', [{}, {}])
  open('html/MyCustom/WeiZhongBRJJB_win', { title: '交接班' })
  await buttonWith('心血管内科 (2)').click()
  await screen.getByRole('radio', { name: '康复医学科' }).click()
  await expect.element(buttonWith('康复医学科 (0)')).toBeVisible()

  await signIn(accounts.wardDoctor, [])
  open('html/MyCustom/WeiZhongBRJJB_win', { title: '交接班' })
  await expect.element(screen.getByText(/没有获取到科室权限信息/)).toBeVisible()
  await buttonWith('确定').click()
  await expect.element(buttonWith('返回')).toBeVisible()
})

test('with two campuses the departments for the handovers open once by themselves', async () => {
  await signIn(twoCampusDoctor)
  open('html/MyCustom/WeiZhongBRJJB_win', { title: '交接班' })
  await expect.element(screen.getByRole('button', { name: cardiology.KeShiMC, pressed: true })).toBeVisible()
  await hospital.answer('GetWeiZhongBRJJBList', [{ BingRenXM: '甲' }])
  await tab('桐川院区').click()
  await expect.poll(() => rows()[0]).toContain('甲')
  expect(await lastAsked('GetWeiZhongBRJJBList')).toMatchObject({
    KeShiDM: rehabilitation.KeShiID,
    YuanQuMC: '2'
  })
  await expect.element(buttonWith('科室')).toHaveAttribute('aria-expanded', 'false')
})

// Must come last: the hospital keeps mixing numbers and texts.
test('bookings also load for departments whose ids come as numbers', async () => {
  await signIn(twoCampusDoctor)
  await hospital.mixTypes()
  open('html/MyCustom/YuYueBR_win', { title: '预约病人' })
  await expect.poll(countLine).toMatch(/^预约病人人数：[1-9]/)
})

import { expect, test } from 'vitest'
import type { Figures } from '../../../src/script/rows/reports'
import { addDays, dayText } from '../../dates'
import { openHospital } from '../../testing'

const { ask } = await (await openHospital()).signIn('13844444444')
const report = (action: string, params: unknown) => ask(`API_BingRenYW.svc/${action}`, params)
const added = (rows: Figures[], field: string) => rows.reduce((all, row) => all + Number(row[field]), 0)
const RiQi = dayText(addDays(new Date(), -2))
const day = RiQi.replaceAll('-', '')

test('departments and days add up to the total of a month, and its last day is that of the summary', async () => {
  const month = { YuanQuID: 1, ChaXunRQ: day, ShiJianLX: 2 }
  const trend = await report('GetYuanZhangReportMZSRFX', { ...month, ShouRuLX: '总收入' })
  const departments = await report('GetYuanZhangReportMZKSXQ', { ...month, BaoBiaoLX: 2 })
  const summary = await report('GetYuanZhangReportMain', { YuanQuID: 1, Date: day })
  expect(trend.Total).toBeGreaterThan(0)
  expect(added(departments, 'ZongShouR')).toBeCloseTo(trend.Total)
  expect(trend.YearData.reduce((all: number, one: number) => all + one)).toBeCloseTo(trend.Total)
  expect(summary.MZZongShouRYB + summary.MZZongShouRZF).toBeCloseTo(trend.YearData.at(-1))
})

test("a day's counts match its lists", async () => {
  const [counts] = await report('GetJinRiDTList', { RiQi: day })
  const listed = await Promise.all(
    ['1', '2'].map(DongTaiID => report('GetQuanYuanDTMX', { RiQi, DongTaiID }))
  )
  const operations = await report('GetMingRiSSBRList', { KaiShiRQ: RiQi, JieShuRQ: RiQi })
  expect([...listed, operations].map(rows => rows.length)).toEqual([
    counts.RuYuanRC,
    counts.ChuYuanRC,
    counts.ShouShuSL
  ])
})

test('about as many patients are discharged in a month as are admitted', async () => {
  const total = async (ChuRuYLX: string) =>
    (await report('GetYuanZhangReportZYCRYFX', { YuanQuID: 1, ChaXunRQ: day, ShiJianLX: 2, ChuRuYLX })).Total
  expect((await total('出院人数')) / (await total('入院人数'))).toBeCloseTo(1, 1)
})

test('the map of every ward has as many beds, and beds in use, as its row', async () => {
  const [all, ...wards] = await report('GetChuangWeiSYL', { YuanQuID: 1 })
  expect(added(wards, 'ChuangWeiSY')).toBe(all.ChuangWeiSY)
  for (const { BingQuID, ChuangWeiZS, ChuangWeiSY } of wards) {
    const beds = await report('GetChuangWeiSYMX', { YuanQuID: 1, BingQuID })
    expect([beds.length, added(beds, 'ShiYongZT')]).toEqual([ChuangWeiZS, ChuangWeiSY])
  }
})

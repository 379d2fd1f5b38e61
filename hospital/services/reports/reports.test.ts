import { expect, test } from 'vitest'
import type { ReportFigures } from '../../../src/script/rows/reports'
import { addDays, dayText } from '../../dates'
import { openHospital } from '../../testing'

const { ask } = await (await openHospital()).signIn('13844444444')
const loadReport = (action: string, params: unknown) => ask(`API_BingRenYW.svc/${action}`, params)
const sumOf = (rows: ReportFigures[], field: string) => rows.reduce((sum, row) => sum + Number(row[field]), 0)
const RiQi = dayText(addDays(new Date(), -2))
const day = RiQi.replaceAll('-', '')

test('departments and days add up to the total of a month, and its last day is that of the summary', async () => {
  const monthParams = { YuanQuID: 1, ChaXunRQ: day, ShiJianLX: 2 }
  const trend = await loadReport('GetYuanZhangReportMZSRFX', { ...monthParams, ShouRuLX: '总收入' })
  const departments = await loadReport('GetYuanZhangReportMZKSXQ', { ...monthParams, BaoBiaoLX: 2 })
  const summary = await loadReport('GetYuanZhangReportMain', { YuanQuID: 1, Date: day })
  expect(trend.Total).toBeGreaterThan(0)
  expect(sumOf(departments, 'ZongShouR')).toBeCloseTo(trend.Total)
  expect(trend.YearData.reduce((all: number, one: number) => all + one)).toBeCloseTo(trend.Total)
  expect(summary.MZZongShouRYB + summary.MZZongShouRZF).toBeCloseTo(trend.YearData.at(-1))
})

test("a day's counts match its lists", async () => {
  const [counts] = await loadReport('GetJinRiDTList', { RiQi: day })
  const dayLists = await Promise.all(
    ['1', '2'].map(DongTaiID => loadReport('GetQuanYuanDTMX', { RiQi, DongTaiID }))
  )
  const operations = await loadReport('GetMingRiSSBRList', { KaiShiRQ: RiQi, JieShuRQ: RiQi })
  expect([...dayLists, operations].map(rows => rows.length)).toEqual([
    counts.RuYuanRC,
    counts.ChuYuanRC,
    counts.ShouShuSL
  ])
})

test('about as many patients are discharged in a month as are admitted', async () => {
  const loadTotal = async (ChuRuYLX: string) =>
    (await loadReport('GetYuanZhangReportZYCRYFX', { YuanQuID: 1, ChaXunRQ: day, ShiJianLX: 2, ChuRuYLX }))
      .Total
  expect((await loadTotal('出院人数')) / (await loadTotal('入院人数'))).toBeCloseTo(1, 1)
})

test('the map of every ward has as many beds, and beds in use, as its row', async () => {
  const [totalRow, ...wardRows] = await loadReport('GetChuangWeiSYL', { YuanQuID: 1 })
  expect(sumOf(wardRows, 'ChuangWeiSY')).toBe(totalRow.ChuangWeiSY)
  for (const { BingQuID, ChuangWeiZS, ChuangWeiSY } of wardRows) {
    const beds = await loadReport('GetChuangWeiSYMX', { YuanQuID: 1, BingQuID })
    expect([beds.length, sumOf(beds, 'ShiYongZT')]).toEqual([ChuangWeiZS, ChuangWeiSY])
  }
})

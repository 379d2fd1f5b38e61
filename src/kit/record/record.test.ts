import { describe, expect, test } from 'vitest'
import type { VitalSignSet } from '@/script/rows/signs'
import { init } from '../charts/engine'
import { lineOptions } from '../charts/lineChart'
import { doseText, groupMark, orderTime, stopStateOf } from './orders'
import { markupParagraphs, paragraphs } from './paragraphs'
import { periodsOf, vitalCharts } from './vitalSigns'

describe('orders', () => {
  test('every group has its own ends, and orders without a number form none', () => {
    const orders = [7, '7', '7', '8', '8', '9', '', '', null].map(YiZhuZH => ({ YiZhuZH }))
    expect(orders.map((_, position) => groupMark(orders, position) ?? '-').join(' ')).toBe(
      'top middle bottom top bottom - - - -'
    )
  })

  test.each([
    ['0.500', '0.5'],
    ['1.050', '1.05'],
    ['20.000', '20'],
    ['100', '100'],
    ['.75', '0.75'],
    ['0.5-1.5', '0.5-1.5'],
    ['8.0/6.0/10.0', '8.0/6.0/10.0'],
    [2.5, '2.5'],
    [null, '']
  ])('the dose %s reads "%s"', (dose, text) => expect(doseText(dose)).toBe(text))

  test.each([
    [`/Date(${+new Date(2024, 2, 5, 14, 7)}+0800)/`, '03-05 14:07'],
    ['/Date(-2209017600000+0800)/', ''],
    ['1900-01-01 00:00', ''],
    [null, '']
  ])('the stop time %s reads "%s" in any time zone', (time, text) => expect(orderTime(time)).toBe(text))

  test('an order that is to stop tomorrow still runs', () => {
    const stopsIn = (hours: number) => ({ TingZhiSJ: `/Date(${Date.now() + hours * 3_600_000}+0800)/` })
    expect([stopsIn(24), stopsIn(-24)].map(stopStateOf)).toEqual(['未停', '已停'])
  })
})

describe('vital signs', () => {
  const TiWenList = [{ XShuZhi: Date.UTC(2024, 2, 1, 8) / 1000, ShuZhi: '36.8' }]
  const valuesOf = (set: VitalSignSet, name: string) =>
    vitalCharts({ TiWenList, ...set })[name]!.lines.map(line => [
      line.name,
      ...line.points.map(({ value, text }) => text ?? value)
    ])

  test.each([
    [1, '一周'],
    ['3', '一周二周三周'],
    ['6周', '一周二周三周全部'],
    [0, ''],
    [-1, ''],
    [null, '']
  ])('%s weeks offer "%s"', (weeks, titles) => {
    expect(
      periodsOf(weeks)
        .map(({ title }) => title)
        .join('')
    ).toBe(titles)
  })

  test('whatever has readings is drawn, but output alone makes no chart', () => {
    expect(vitalCharts({})).toEqual({})
    expect(Object.keys(vitalCharts({ XueYaList: TiWenList, XueTangList: TiWenList }))).toEqual([
      'XueTangList',
      'XueYaList'
    ])
    expect(Object.keys(vitalCharts({ TiWenList, ZongChuLiangList: TiWenList, XueTangList: null }))).toEqual([
      'TiWenList',
      'HuXiList'
    ])
  })

  test('a temperature keeps its clock time and its method, and an empty one is no 0 °C', () => {
    const at = (hour: number, ShuZhi: string, CaiJiFS: string | number) => ({
      XShuZhi: String(Date.UTC(2024, 2, 1, hour) / 1000),
      ShuZhi,
      CaiJiFS
    })
    const chart = vitalCharts({
      TiWenList: [at(8, '38.2', '3'), at(12, ' ', 2), at(23, '37', '9')]
    }).TiWenList!
    expect(chart.subtitle).toBe('03-01 08时 ~ 03-01 23时')
    expect(chart.lines[0]).toMatchObject({
      color: 'green',
      points: [{ value: 38.2, symbol: 'diamond' }, { value: undefined }, { value: 37 }]
    })
  })

  /** What can be read on a chart as it is drawn. */
  function drawnTexts(set: VitalSignSet, name = 'TiWenList') {
    const chart = init(null, null, { ssr: true, renderer: 'svg', width: 375, height: 300 })
    chart.setOption(lineOptions(vitalCharts(set)[name]!))
    const texts = Array.from(chart.renderToSVGString().matchAll(/<text[^>]*>([^<]*)/g), ([, text]) => text)
    chart.dispose()
    return texts
  }
  const every4Hours = (...values: string[]) =>
    values.map((ShuZhi, n) => ({ ShuZhi, XShuZhi: Date.UTC(2024, 2, 1, 8 + 4 * n) / 1000 }))

  test('where temperature and pulse cross, every value keeps its number', () => {
    const set = {
      TiWenList: every4Hours('36.5', '37.2', '38.4', '39.1', '39.6', '38.8', '37', '36.8'),
      MaiBoList: every4Hours('76', '98', '151', '170', '192', '152', '140', '90')
    }
    const values = Object.values(set).flatMap(readings => readings.map(({ ShuZhi }) => ShuZhi))
    expect(drawnTexts(set)).toEqual(expect.arrayContaining(values))
  })

  test('a single reading stands at its own time, and words at the time they were written', () => {
    expect(drawnTexts({ TiWenList, MaiBoList: [] })).toContain('03-01 08时')
    const XueTangList = ['HI', '>33.3', '5.6', '拒测'].map(ShuZhi => ({ XShuZhi: '03.01 08', ShuZhi }))
    expect(drawnTexts({ XueTangList }, 'XueTangList')).toEqual(
      expect.arrayContaining(['HI', '&gt;33.3', '5.6', '拒测'])
    )
  })

  test('a scale takes in what lies beyond its usual ends, and keeps round numbers', () => {
    const { scales } = vitalCharts({ TiWenList, MaiBoList: [{ XShuZhi: 1, ShuZhi: 28 }] }).TiWenList!
    expect(scales[1]).toMatchObject({ min: 0, max: 200 })
  })

  test('the systolic pressure comes first', () => {
    const XueYaList = ['120,80', '96', '110/70'].map(ShuZhi => ({ XShuZhi: '03.01 08', ShuZhi }))
    expect(valuesOf({ XueYaList }, 'XueYaList')).toEqual([
      ['收缩压', 120, 96, 110],
      ['舒张压', 80, undefined, 70]
    ])
  })

  test('ketone stands at its own dates, and a second reading of a date hides none', () => {
    const on = (XShuZhi: string, ShuZhi: string) => ({ XShuZhi, ShuZhi })
    const sheet = {
      TangNiaoLXTList: [on('03-01', '9.1'), on('03-02', '2.4'), on('03-02', '6'), on('03-03', 'HI')],
      TangNiaoLTTList: [on('03-03', '1.2')]
    }
    expect(valuesOf(sheet, 'TangNiaoLXTList')).toEqual([
      ['血糖', 9.1, 2.4, 6, 'HI'],
      ['酮体', undefined, undefined, undefined, 1.2]
    ])
  })
})

test('every line break of a report begins a paragraph', () => {
  expect(paragraphs(' 两肺清晰。\r\n心影不大。\r\n')).toEqual(['两肺清晰。', '心影不大。'])
  expect(paragraphs(null)).toEqual([])
  expect(markupParagraphs('<p class=a\r\nstyle="color:red">左侧</p>\r\nALT<ULN\r\nAST>3倍')).toEqual([
    '<p class=a style="color:red">左侧</p>',
    'ALT&lt;ULN',
    'AST>3倍'
  ])
})

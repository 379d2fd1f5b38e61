import { expect, test } from 'vitest'
import { createTrendChart, createRangeTrendChart, withWholeRange } from './labTrend'

const row = (JianYanJG: string, fields = {}) => ({
  ZhongWenMC: '钾',
  JianYanJG,
  DanWei: 'mmol/L',
  JianYanRQ: '/Date(1700000000000+0800)/',
  CanKaoXX: '3.5',
  CanKaoSX: '5.3',
  ...fields
})
const colorsOf = (chart: ReturnType<typeof createTrendChart>) =>
  chart.lines[0].points.map(({ color }) => color)
const limitsOf = (chart: ReturnType<typeof createTrendChart>) => chart.limits?.map(({ value }) => value)

test('values above the range are red, those below it blue', () => {
  const chart = createTrendChart([row('4.0'), row('6.1'), row('3.0')], false)
  expect(colorsOf(chart)).toEqual([undefined, '#e51c23', '#0b2a8f'])
  expect(chart).toMatchObject({ title: '钾', subtitle: '参考范围：3.5-5.3', shadedRange: [3.5, 5.3] })
  expect(chart.scales[0]).toMatchObject({ title: '单位：mmol/L', min: 0, max: 1.1 * 6.1 })
})

test('where the range has changed, each value is judged by its own or else the first, and none is drawn', () => {
  const rows = [row('5.4'), row('5.4', { CanKaoSX: '5.5' }), row('3.0', { CanKaoXX: '', CanKaoSX: '' })]
  for (const chart of [createTrendChart(rows, false), createRangeTrendChart(rows)]) {
    expect(colorsOf(chart)).toEqual(['#e51c23', undefined, '#0b2a8f'])
    expect([chart.subtitle, limitsOf(chart), chart.shadedRange]).toEqual(['', undefined, undefined])
  }
})

test.each([
  { CanKaoXX: '', CanKaoSX: '' },
  { CanKaoXX: '0', CanKaoSX: '0' },
  { CanKaoXX: '--', CanKaoSX: '' },
  { CanKaoXX: '', CanKaoSX: '', CanKaoFW: '见说明' },
  { CanKaoSX: '0' },
  { CanKaoXX: null }
])('a value whose own range is missing or incomplete, as %o, is judged by that of the others', fields => {
  const values = [row('7.2', fields), row('4.1'), row('3.0', fields), row('6.1')]
  for (const rows of [values, values.toReversed()]) {
    const chart = createTrendChart(rows, false)
    expect(colorsOf(chart).toSorted()).toEqual(['#0b2a8f', '#e51c23', '#e51c23', undefined])
    expect(chart).toMatchObject({ subtitle: '参考范围：3.5-5.3', shadedRange: [3.5, 5.3] })
  }
})

test('a trend judged by flags has no range and marks no values', () => {
  const chart = createTrendChart([row('6.1'), row('3.0')], true)
  expect(colorsOf(chart)).toEqual([undefined, undefined])
  expect(chart.subtitle).toBe('')
  expect([limitsOf(chart), chart.shadedRange]).toEqual([undefined, undefined])
})

test('a result without a number keeps its words, a bound without a number has no line', () => {
  const rows = ['测不出', '4.0', '9.0'].map(result => row(result, { CanKaoXX: '阴性' }))
  const chart = createTrendChart(rows, false)
  expect(chart.lines[0].points.map(({ value, text }) => value ?? text)).toEqual(['测不出', 4, 9])
  expect(limitsOf(chart)).toEqual([5.3])
})

test.each([
  { CanKaoXX: '0-8' },
  { CanKaoSX: '0-8' },
  { CanKaoFW: '0-8' },
  { CanKaoSX: '8', CanKaoFW: '0-8' },
  { CanKaoXX: '0', CanKaoSX: '0', CanKaoFW: '0-8' }
])('one field of %o names the whole range', fields => {
  const bounds = { CanKaoXX: '', CanKaoSX: '', ...fields }
  const { subtitle, shadedRange } = createTrendChart([row('3.1', bounds), row('9', bounds)], false)
  expect([subtitle, shadedRange]).toEqual(['参考范围：0-8', [0, 8]])
})

test('a value in another unit says so and is not judged by the range of the others', () => {
  const chart = createTrendChart(
    [row('1.2'), row('480', { DanWei: 'ng/mL' }), row('6.1', { DanWei: ' MMOL/L' })],
    false
  )
  expect(chart.lines[0].points).toEqual([
    { value: 1.2, color: '#0b2a8f', symbol: 'diamond' },
    { value: 480, text: '480 ng/mL', unit: '' },
    { value: 6.1, color: '#e51c23' }
  ])
})

test('an empty result in another unit lends its range to nobody', () => {
  const rows = [
    row('5.2', { CanKaoXX: '', CanKaoSX: '' }),
    row('', { DanWei: 'mg/dL', CanKaoXX: '65', CanKaoSX: '110' })
  ]
  expect(colorsOf(createTrendChart(rows, false))).toEqual([undefined, undefined])
})

test.each([
  ['mmol/L', ['#e51c23', '#0b2a8f']],
  ['mg/dL', [undefined, '#0b2a8f']]
])('a bound missing in the trend comes from the tapped report, if its unit %s fits', (DanWei, expected) => {
  const rows = [row('7.1', { CanKaoSX: '' }), row('3.0', { CanKaoSX: '' })]
  const chart = createTrendChart(
    rows.map(one => withWholeRange(one, { DanWei, CanKaoFW: '3.5-5.3' })),
    false
  )
  expect(colorsOf(chart)).toEqual(expected)
})

test.each(['×10⁹/L', 'x10^9/l', '10*9 /L'])('a value in %s is judged with those in 10^9/L', DanWei => {
  const chart = createTrendChart([row('4.0', { DanWei: '10^9/L' }), row('21.3', { DanWei })], false)
  expect(chart.lines[0].points[1]).toEqual({ value: 21.3, color: '#e51c23' })
})

test.each([
  ['3.5', '5.5', '参考下限：3.5~参考上限：5.5', [3.5, 5.5]],
  ['', '5.5', '~参考上限：5.5', [0, 5.5]],
  [null, '<10', '~参考上限：<10', [0, 10]],
  // All values are below the bound.
  ['90', '', '参考下限：90', [90, 90]],
  ['0', '0', '参考下限：0~参考上限：0', undefined]
])('a trend between %s and %s', (CanKaoXX, CanKaoSX, subtitle, shadedRange) => {
  const rows = ['4', '6'].map(value => row(value, { CanKaoXX, CanKaoSX }))
  const chart = createRangeTrendChart(rows)
  expect([chart.subtitle, chart.shadedRange]).toEqual([subtitle, shadedRange])
})

import { expect, test } from 'vitest'
import type { ReportFigures } from '@/script/rows/reports'
import { arcsOf, departmentDonuts, directorDonuts, type Donut } from './donuts'
import { rangeLabel } from './periods'
import { drugRatioTableColumns } from './tables'
import { inpatientTabs, outpatientTabs } from './tabs'
import { growthText, createTrendChart } from './trends'

test.each([
  ['2024-03-05', 0, '03月05日'],
  ['2024-03-05', 1, '02月28日-03月05日'],
  ['2024-03-15', 2, '02月16日-03月15日'],
  ['2024-03-31', 2, '03月01日-03月31日']
])('%s, period %i: %s', (day, periodCode, label) => expect(rangeLabel(day, periodCode)).toBe(label))

test.each([
  [outpatientTabs, '', '挂号人次 收入分析 药占比'],
  [outpatientTabs, '药占比,挂号人次', '挂号人次 药占比'],
  [outpatientTabs, '挂号人次, 药占比', '挂号人次'],
  [inpatientTabs, '', '出入院人数分析 收入分析 手术情况'],
  [inpatientTabs, '收入分析,药占比', '收入分析'],
  [inpatientTabs, '药占比,收入分析,其他,手术情况', '收入分析 手术情况 药占比']
])('tabs %#', (tabs, titlesText, expectedTitles) => {
  expect(tabs(titlesText).map(({ title }) => title)).toEqual(expectedTitles.split(' '))
})

test.each([
  [5, 0, '100%'],
  [0, '0', '0%'],
  [10, -5, '300.00%'],
  ['1,250.5', '1,000.4', '25.00%'],
  ['30%', '40%', '-25.00%'],
  [null, null, ''],
  [null, 80, ''],
  [980, '790', '24.05%'],
  [96.9, 100, '-3.10%'],
  [99999.999, 100000, '0.00%']
])('%s against %s is a growth of %s', (total, lastYear, text) =>
  expect(growthText(total, lastYear)).toBe(text)
)

const emptyAnswer = { Total: 0, LastYearTotal: 0, XData: [], LastYearData: [] }
test.each([
  [[5, 6, null], 0, 'line'],
  [['1,005', null, 0], 0, 'lineAndPoints'],
  [[5, '-6%', 7], undefined, 'line']
])('a month of %j hides none of its values', (YearData, min, drawnParts) => {
  const { scales, lines } = createTrendChart({ unit: '万元' }, 2, { ...emptyAnswer, YearData })
  expect([scales[0].min, lines[0].drawnParts]).toEqual([min, drawnParts])
})

test.each<['万元' | '人次', string?]>([['万元', '169.45'], ['人次']])(
  'a touched value in %s is written as %s',
  (unit, text) => {
    const { lines } = createTrendChart({ unit }, 0, { ...emptyAnswer, YearData: [169.445] })
    expect(lines[0].points[0]).toEqual({ value: 169.445, ...(text && { text }) })
  }
)

const describeDonut = ({ figure, unit, name, slices }: Donut) =>
  `${figure}${unit} ${name} ${slices.map(({ y }) => y)}`

test('figures that come as texts are added as numbers, and herbs are left out of the drug ratio', () => {
  const { wholeHospital, outpatients, inpatients } = directorDonuts({
    MZRenCiYB: '120',
    MZRenCiZF: 80,
    MZZongShouRYB: '10.1',
    MZZongShouRZF: 2.4,
    MZYouXiaoSRYB: 0,
    MZYouXiaoSRZF: '0',
    MZYaoPinSRYB: 5,
    MZYaoPinSRZF: 0,
    MZCaoYaoSR: 2.5,
    ZYZongShouRYB: 0.1,
    ZYZongShouRZF: 9.9,
    ZYYaoPinSRYB: 0,
    ZYYaoPinSRZF: 1,
    ZYCaoYaoSR: 0,
    ZYEDingCW: 100,
    ZYShiYongCW: '95'
  })
  expect(wholeHospital.map(describeDonut)).toEqual([
    '22.50万元 当日总收入 10.2,12.3',
    '17.50% 当日药占比 17.5,82.5'
  ])
  expect(outpatients.map(describeDonut)).toEqual([
    '200 人次 120,80',
    '12.50万元 总收入 10.1,2.4',
    '0.00万元 有效收入 0,0',
    '25.00% 药占比 25,75'
  ])
  expect(describeDonut(inpatients[2])).toBe('95.00% 床位使用率 95,5')
})

test('a sum is rounded as by hand', () => {
  const [income] = directorDonuts({
    MZZongShouRYB: 12.345,
    MZZongShouRZF: 7.1,
    ZYZongShouRYB: 100,
    ZYZongShouRZF: 50
  }).wholeHospital
  expect(describeDonut(income!)).toBe('169.45万元 当日总收入 112.35,57.1')
})

const zeroFigures = {
  ZYZongShouRYB: 0,
  ZYZongShouRZF: 0,
  ZYYaoPinSRYB: 0,
  ZYYaoPinSRZF: 0,
  ZYCaoYaoSR: 0,
  ZYEDingCW: 0,
  ZYShiYongCW: 0
}
test.each([{}, { ZYCaoYaoSR: 3 }, { ZYZongShouRYB: 0.1, ZYZongShouRZF: 0.2, ZYCaoYaoSR: 0.3 }])(
  'a share of nothing is two empty slices: %o',
  changedFigures => {
    const [beds, , , drugs] = directorDonuts({ ...zeroFigures, ...changedFigures }, true).inpatients.map(
      describeDonut
    )
    expect([beds, drugs]).toEqual(['0% 床位使用率 0,0', '0% 药占比 0,0'])
  }
)

test('a figure without one of its parts is not known', () => {
  const { inpatients, wholeHospital } = directorDonuts({
    ...zeroFigures,
    ZYZongShouRZF: null,
    ZYShiYongCW: null
  })
  expect([...inpatients, ...wholeHospital].map(({ figure }) => figure)).toEqual(['', '', '', '', '', ''])
})

test('a day without herbs has a drug ratio', () => {
  const summary = { ...zeroFigures, ZYZongShouRYB: 10, ZYYaoPinSRYB: 2, ZYCaoYaoSR: null }
  expect(describeDonut(directorDonuts(summary).inpatients[3])).toBe('20.00% 药占比 20,80')
})

test('more patients than beds fill the ring once and leave none free', () => {
  const { slices } = directorDonuts({ ZYEDingCW: 100, ZYShiYongCW: 110 }).inpatients[2]
  expect(slices.map(({ y }) => y)).toEqual([110, 0])
  expect(arcsOf(slices).map(({ lengthPercent: length }) => length)).toEqual([100, 0])
})

test("a department's figures are read as numbers, but for the outpatients' drug ratio", () => {
  const { outpatients, inpatients } = departmentDonuts({ MZYaoZhanB: '12.50', ZYYaoZhanB: '35.50' })
  expect([outpatients[1], inpatients[1]].map(describeDonut)).toEqual([
    '12.50% 药占比 12.5,87.5',
    '35.5% 药占比 35.5,64.5'
  ])
  expect(describeDonut(departmentDonuts({ MZYaoZhanB: '12.5%' }).outpatients[1])).toBe(
    '12.5% 药占比 12.5,87.5'
  )
})

test('the table of drug ratios takes the herbs off', () => {
  const row = { ZongShouR: '15.5', YaoPinSR: 7.3, CaoYaoSR: 3.2, YaoZhanB: 33.33 }
  const textsOf = (row: ReportFigures) => drugRatioTableColumns.map(({ textOf }) => textOf(row))
  expect(textsOf(row)).toEqual(['12.30', '4.10', '33.33%'])
  expect(textsOf({ ...row, CaoYaoSR: null })).toEqual(['15.50', '7.30', '33.33%'])
})

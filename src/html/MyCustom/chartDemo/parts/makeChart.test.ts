import { expect, test } from 'vitest'
import { m_MakeChart } from './makeChart'

const createSeries = (...names: string[]) => ({
  name: '院区',
  data: names.map((name, y) => ({ name, y, x: 1000 + y, type: 'time' }))
})
const chart = {
  name: '日报',
  type: 'line',
  data: [createSeries('骨科', '产科'), createSeries('儿科', '眼科', '妇科')]
}

test('nothing is drawn without a description or for an unknown type', () => {
  expect([m_MakeChart(null), m_MakeChart({ ...chart, type: 'bar' })]).toEqual([undefined, undefined])
})

test.each(['line', 'column', 'pie'])(
  'in a %s chart false wins over a default, an empty text does not',
  type => {
    expect(m_MakeChart({ ...chart, type, style: { isShowLabels: false, chartTitleSize: '' } })).toMatchObject(
      {
        title: { textStyle: { fontSize: 22 } },
        series: [{ label: { show: false } }, { label: { show: false } }]
      }
    )
  }
)

test('the first series names the categories, unless the style asks for dates', () => {
  expect(m_MakeChart(chart)).toMatchObject({ xAxis: { data: ['骨科', '产科'] } })
  expect(m_MakeChart({ ...chart, style: { isDate: true } })).toMatchObject({
    xAxis: { type: 'time' },
    series: [{ data: [{ value: [1000, 0] }, { value: [1001, 1] }] }, {}]
  })
})

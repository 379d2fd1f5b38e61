import type { LabTrendRow } from '@/script/rows/labs'
import { renderTime } from '@/script/serverDates'
import type { LineChart } from '../charts/lineChart'
import { leadingNumber, wholeNumber } from './numbers'

const red = '#e51c23'
const blue = '#1565c0'

/** How one item of a patient went: its values by date, the range they should be in, and colours for those outside. */
export function labTrend(rows: LabTrendRow[], isByFlag: boolean): LineChart {
  const { ZhongWenMC: title, DanWei, CanKaoXX, CanKaoSX } = rows[0]!
  const unit = DanWei ?? ''
  const [low, high] = isByFlag ? ['', ''] : [CanKaoXX ?? '', CanKaoSX ?? '']
  const values = rows.map(row => leadingNumber(row.JianYanJG))
  const numbers = values.filter(value => value !== undefined)
  const [lowest, highest] = [Math.min(0, ...numbers), Math.max(0, ...numbers)]
  const from = wholeNumber(low) ?? lowest
  const to = wholeNumber(high) ?? highest
  const colorOf = (value = from) => (value > to ? red : value < from ? blue : undefined)
  return {
    title,
    subtitle: low && `参考范围：${low}-${high}`,
    categories: rows.map(row => renderTime(row.JianYanRQ)),
    scales: [{ title: `单位：${unit}`, min: lowest * 1.1, max: highest * 1.1 }],
    lines: [{ unit, points: values.map(value => ({ value, color: colorOf(value) })) }],
    limits: [
      { value: to, color: '#f00' },
      { value: from, color: '#0f0' }
    ],
    band: [from, to]
  }
}

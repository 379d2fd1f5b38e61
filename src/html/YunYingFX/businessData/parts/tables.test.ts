import { expect, test } from 'vitest'
import { fieldsAsValues } from '@/script/testing'
import { toInpatientRows, outpatientColumns, assessmentTable } from './tables'

test('each period stands under its own heading', () => {
  const row = fieldsAsValues('XiangMuMC', 'BenRi', 'ZuoRi', 'BenYue', 'ShangYue', 'BenNian')
  expect(outpatientColumns.map(({ head, textOf }) => [head, textOf(row)])).toEqual([
    ['', 'XiangMuMC'],
    ['本日', 'BenRi'],
    ['昨日', 'ZuoRi'],
    ['本月', 'BenYue'],
    ['上月', 'ShangYue'],
    ['本年', 'BenNian']
  ])
})

test('records become ten rows; periods that are missing stay empty', () => {
  const rows = toInpatientRows([{ RuYuanRS: 7, ChuangWeiSYL: 91.5 }, { RuYuanRS: '9' }])
  expect(rows).toHaveLength(10)
  expect(Object.values(rows[0])).toEqual(['入院人数', '7', '9', '', '', ''])
  expect(Object.values(rows[9])).toEqual(['使用率', '91.5%', '', '', '', ''])
})

const rows = [
  ...['绩效4类总计', '绩效微创总计', '绩效4类微创总计', '其中包含绩效4类微创'].map(KeShiMC => ({
    KeShiMC,
    BenRijx4l: 1,
    BenRijxwc: 2,
    BenRijx4lsc: 3
  })),
  { KeShiMC: '骨科', BenRijx4l: null, BenRijxwc: 0, BenRijx4lsc: null },
  { KeShiMC: '眼科' }
]
test.each([
  [0, ['绩效4类总计 1', '其中包含绩效4类微创 1']],
  [1, ['绩效微创总计 2', '其中包含绩效4类微创 2', '骨科 0']],
  [2, ['绩效4类微创总计 3', '骨科 ', '眼科 ']]
])('the assessed kind %i keeps its own rows', (kindIndex, expectedRows) => {
  const table = assessmentTable(rows, kindIndex)
  expect(table.rows.map(row => `${row.KeShiMC} ${table.columns[1].textOf(row)}`)).toEqual(expectedRows)
})

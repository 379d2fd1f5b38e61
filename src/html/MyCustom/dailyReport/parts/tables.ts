import { blueColumn, growthColumn, percentColumn, plainColumn, type Column } from '@/kit/report/columns'
import { differenceIfComplete, sumIgnoringMissing, twoDecimalText } from '@/kit/report/figures'
import { valueByHospital } from '@/script/parameters'

const yearComparisonColumns = (unit: string) => [
  plainColumn(`去年总收入\n(${unit})`, 'LastZongShouR'),
  plainColumn(`总收入\n(${unit})`, 'ZongShouR'),
  growthColumn('增长率', 'ZongShouRZZL')
]

export const monthColumns = [blueColumn('月份', 'Month'), ...yearComparisonColumns('万')]

export const incomeColumns = (unit: string) =>
  valueByHospital({ 7002: yearComparisonColumns(unit) }, [
    plainColumn(`总收入\n(${unit})`, 'ZongShouR'),
    plainColumn(`有效收入\n(${unit})`, 'YouXiaoSR'),
    growthColumn('增长率', 'YouXiaoSRZZL')
  ])

const columnWithoutHerbs = (heading: string, field: string): Column => ({
  head: heading,
  textOf: row => twoDecimalText(differenceIfComplete(row[field], sumIgnoringMissing(row.CaoYaoSR)))
})

export const drugRatioColumn = percentColumn('药占比', 'YaoZhanB')
export const drugRatioTableColumns = [
  columnWithoutHerbs('总收-草药\n(万元)', 'ZongShouR'),
  columnWithoutHerbs('药品-草药\n(万元)', 'YaoPinSR'),
  drugRatioColumn
]

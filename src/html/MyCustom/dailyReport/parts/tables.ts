import { blue, growth, percent, plain, type Column } from '@/kit/report/columns'
import { difference, sum, twoDecimals } from '@/kit/report/figures'
import { byHospital } from '@/script/parameters'

const againstLastYear = (unit: string) => [
  plain(`去年总收入\n(${unit})`, 'LastZongShouR'),
  plain(`总收入\n(${unit})`, 'ZongShouR'),
  growth('增长率', 'ZongShouRZZL')
]

export const monthColumns = [blue('月份', 'Month'), ...againstLastYear('万')]

export const incomeColumns = (unit: string) =>
  byHospital({ 7002: againstLastYear(unit) }, [
    plain(`总收入\n(${unit})`, 'ZongShouR'),
    plain(`有效收入\n(${unit})`, 'YouXiaoSR'),
    growth('增长率', 'YouXiaoSRZZL')
  ])

const withoutHerbs = (head: string, field: string): Column => ({
  head,
  text: row => twoDecimals(difference(row[field], sum(row.CaoYaoSR)))
})

export const drugRatio = percent('药占比', 'YaoZhanB')
export const drugRatioColumns = [
  withoutHerbs('总收-草药\n(万元)', 'ZongShouR'),
  withoutHerbs('药品-草药\n(万元)', 'YaoPinSR'),
  drugRatio
]

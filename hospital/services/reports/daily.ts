import type {
  DepartmentDailySummary,
  DirectorDailySummary,
  ReportTrendAnswer
} from '../../../src/script/rows/reports'
import { dayText } from '../../dates'
import { Random } from '../../random'
import { defineActions, refuse, type Context } from '../../service'
import { parseDay, daysOfMonth, daysOfPeriod, daysOneYearBefore } from '../../world/figures/days'
import {
  drugRatioOf,
  growthOf,
  Ledger,
  toWanYuan,
  percentOf,
  type CareSetting,
  type Counts
} from '../../world/figures/figures'

type Params = Record<string, string>
type Measure = (counts: Counts) => number

const visitCountNames: Record<string, keyof Counts> = {
  全部: 'visits',
  普通: 'ordinary',
  专家: 'expert',
  名医: 'famous',
  急诊: 'emergency'
}
const movementCountNames: Record<string, keyof Counts> = {
  出院人数: 'discharged',
  入院人数: 'admitted',
  在院人数: 'occupied'
}
const surgeryCountNames: Record<string, keyof Counts> = { 三类手术: 'third', 四类手术: 'fourth' }

function createMeasure(countNames: Record<string, keyof Counts>, kind: string): Measure {
  const countName = countNames[kind] ?? refuse('统计类型不正确')
  return counts => counts[countName]
}

export default defineActions({
  'API_BingRenYW.svc': {
    GetYuanZhangReportMain({ YuanQuID, Date: date }, context): DirectorDailySummary {
      const ledger = new Ledger(context)
      const dayTotal = ledger.sumCounts(ledger.departments(YuanQuID), [parseDay(date)])
      const random = new Random(`insured ${date}`)
      const insuredShares = { MZ: random.between(0.6, 0.7), ZY: random.between(0.74, 0.84) }
      function splitByPayer(careSetting: CareSetting, field: string, total: number, convert = toWanYuan) {
        const insuredPart = Math.round(total * insuredShares[careSetting])
        return {
          [`${careSetting}${field}YB`]: convert(insuredPart),
          [`${careSetting}${field}ZF`]: convert(total - insuredPart)
        }
      }
      const payerIncomeFieldsOf = (careSetting: CareSetting) => ({
        ...splitByPayer(careSetting, 'ZongShouR', dayTotal[`${careSetting}income`]),
        ...splitByPayer(careSetting, 'YouXiaoSR', dayTotal[`${careSetting}effective`]),
        ...splitByPayer(careSetting, 'YaoPinSR', dayTotal[`${careSetting}drugs`]),
        [`${careSetting}CaoYaoSR`]: toWanYuan(dayTotal[`${careSetting}herbs`])
      })
      return {
        ...splitByPayer('MZ', 'RenCi', dayTotal.visits, Number),
        ...payerIncomeFieldsOf('MZ'),
        ...payerIncomeFieldsOf('ZY'),
        ZYEDingCW: dayTotal.beds,
        ZYShiYongCW: dayTotal.occupied
      }
    },

    /** The current month is compared with as many days of the same month last year. */
    GetYuanZhangReportQYYSRFX({ YuanQuID, Date: year }, context) {
      const ledger = new Ledger(context)
      function incomeOf(days: Date[]) {
        const { MZincome, ZYincome } = ledger.sumCounts(ledger.departments(YuanQuID), days)
        return MZincome + ZYincome
      }
      return Array.from({ length: 12 }, (_, month) =>
        daysOfMonth(Number(year), month).filter(day => day <= context.now)
      )
        .filter(days => days.length)
        .map((days, monthIndex) => ({
          Month: `${monthIndex + 1}月`,
          ...incomeGrowthFields(
            incomeOf(days),
            incomeOf(daysOfMonth(year - 1, monthIndex).slice(0, days.length))
          )
        }))
    },

    /** Leaders of the hospital get the first department that has a ward. */
    GetKeShiReportMain({ Date: date, ShiJianLX, ZhiGongID }, context): DepartmentDailySummary {
      const person = context.institution.findPerson(String(ZhiGongID)) ?? refuse('未找到该职工')
      const department = person.visibleDepartments[0] ?? person.department
      const counts = new Ledger(context).sumCounts([department], daysOfPeriod(parseDay(date), ShiJianLX))
      return {
        KeShiMC: department.name,
        MZZongShouR: toWanYuan(counts.MZincome),
        MZYaoZhanB: drugRatioOf(counts, 'MZ'),
        MZYouXiaoSRB: percentOf(counts.MZeffective, counts.MZincome),
        MZJieZhenRC: counts.visits,
        ZYZongShouR: toWanYuan(counts.ZYincome),
        ZYYaoZhanB: drugRatioOf(counts, 'ZY'),
        ZYYouXiaoSRB: percentOf(counts.ZYeffective, counts.ZYincome),
        ZYShiYongQD: percentOf(counts.ZYdrugs, counts.occupied * 12)
      }
    },

    GetYuanZhangReportMZGHRC: (params, context) =>
      createTrend(params, context, createMeasure(visitCountNames, params.MenZhenLX), lastDayCounts => ({
        PuTongMZ: lastDayCounts.ordinary,
        ZhuanJiaMZ: lastDayCounts.expert,
        MingYiMZ: lastDayCounts.famous,
        JiZhen: lastDayCounts.emergency
      })),
    GetYuanZhangReportMZSRFX: (params, context) => createIncomeTrend('MZ', params, context),
    GetYuanZhangReportMZYZB: (params, context) => createDrugTrend('MZ', params, context),

    GetYuanZhangReportZYCRYFX: (params, context) =>
      createTrend(params, context, createMeasure(movementCountNames, params.ChuRuYLX), lastDayCounts => ({
        ChuYuanRS: lastDayCounts.discharged,
        RuYuanRS: lastDayCounts.admitted,
        ZaiYuanRS: lastDayCounts.occupied,
        ChuangWeiSYL: percentOf(lastDayCounts.occupied, lastDayCounts.beds)
      })),
    GetYuanZhangReportZYSRFX: (params, context) => createIncomeTrend('ZY', params, context),
    GetYuanZhangReportZYSSQK: (params, context) =>
      createTrend(params, context, createMeasure(surgeryCountNames, params.ShouShuLX), lastDayCounts => ({
        SanLeiRS: lastDayCounts.third,
        SiLeiRS: lastDayCounts.fourth
      })),
    GetYuanZhangReportZYYZB: (params, context) => createDrugTrend('ZY', params, context),

    GetYuanZhangReportMZKSXQ: (params, context) =>
      createDepartmentRows('MZ', params, context, (currentCounts, lastYearCounts) => {
        const rowByReport = [
          {
            JieZhenRC: currentCounts.visits,
            JieZhenRCZZL: growthOf(currentCounts.visits, lastYearCounts.visits),
            YaoZhanB: drugRatioOf(currentCounts, 'MZ')
          },
          incomeFieldsOf('MZ', currentCounts, lastYearCounts),
          drugFieldsOf('MZ', currentCounts)
        ]
        return rowByReport[params.BaoBiaoLX - 1] ?? refuse('报表类型不正确')
      }),

    GetYuanZhangReportZYKSXQ: (params, context) =>
      createDepartmentRows('ZY', params, context, (currentCounts, lastYearCounts, lastDayCounts) => {
        const rowByReport: Record<string, object> = {
          1: {
            ...incomeFieldsOf('ZY', currentCounts, lastYearCounts),
            YaoZhanB: drugRatioOf(currentCounts, 'ZY')
          },
          2: {
            ZaiChuangRS: lastDayCounts.occupied,
            ChuangWeiSYL: percentOf(currentCounts.occupied, currentCounts.beds),
            SiLeiRS: currentCounts.fourth,
            SiLeiRSZZL: growthOf(currentCounts.fourth, lastYearCounts.fourth)
          },
          4: drugFieldsOf('ZY', currentCounts)
        }
        return rowByReport[params.BaoBiaoLX] ?? refuse('报表类型不正确')
      }),

    GetYuanZhangReportZYKSCRYXQ: (params, context) =>
      createDepartmentRows('ZY', params, context, (currentCounts, lastYearCounts, lastDayCounts) => ({
        ChuYuanRS: currentCounts.discharged,
        ChuYuanRSZZL: growthOf(currentCounts.discharged, lastYearCounts.discharged),
        RuYuanRS: currentCounts.admitted,
        RuYuanRSZZL: growthOf(currentCounts.admitted, lastYearCounts.admitted),
        ZaiYuanRS: lastDayCounts.occupied
      }))
  }
})

function createTrend(
  params: Params,
  context: Context,
  measure: Measure,
  tileFieldsOf: (lastDayCounts: Counts) => object
): ReportTrendAnswer {
  const ledger = new Ledger(context)
  const totalOf = (days: Date[]) => ledger.sumCounts(ledger.departments(params.YuanQuID), days)
  const days = daysOfPeriod(parseDay(params.ChaXunRQ), params.ShiJianLX)
  return {
    ...tileFieldsOf(totalOf(days.slice(-1))),
    Total: measure(totalOf(days)),
    LastYearTotal: measure(totalOf(daysOneYearBefore(days))),
    XData: days.map(day => dayText(day).slice(5)),
    YearData: days.map(day => measure(totalOf([day]))),
    LastYearData: daysOneYearBefore(days).map(day => measure(totalOf([day])))
  }
}

const createIncomeTrend = (careSetting: CareSetting, params: Params, context: Context) =>
  createTrend(
    params,
    context,
    counts =>
      toWanYuan(
        counts[
          params.ShouRuLX === '有效收入'
            ? (`${careSetting}effective` as const)
            : (`${careSetting}income` as const)
        ]
      ),
    lastDayCounts => ({
      ZongShouR: toWanYuan(lastDayCounts[`${careSetting}income`]),
      YouXiaoSR: toWanYuan(lastDayCounts[`${careSetting}effective`])
    })
  )

const createDrugTrend = (careSetting: CareSetting, params: Params, context: Context) =>
  createTrend(
    params,
    context,
    counts => drugRatioOf(counts, careSetting),
    lastDayCounts => ({ YaoZhanBi: drugRatioOf(lastDayCounts, careSetting) })
  )

/** Departments with income. `createRow` gets counts of the period, the same period last year, and the last day. */
function createDepartmentRows(
  careSetting: CareSetting,
  params: Params,
  context: Context,
  createRow: (currentCounts: Counts, lastYearCounts: Counts, lastDayCounts: Counts) => object
) {
  const ledger = new Ledger(context)
  const days = daysOfPeriod(parseDay(params.ChaXunRQ), params.ShiJianLX)
  return ledger.departments(params.YuanQuID).flatMap(department => {
    const [currentCounts, lastYearCounts, lastDayCounts] = [
      days,
      daysOneYearBefore(days),
      days.slice(-1)
    ].map(periodDays => ledger.sumCounts([department], periodDays))
    return currentCounts[`${careSetting}income`]
      ? { KeShiMC: department.name, ...createRow(currentCounts, lastYearCounts, lastDayCounts) }
      : []
  })
}

const incomeGrowthFields = (currentIncome: number, lastYearIncome: number) => ({
  LastZongShouR: toWanYuan(lastYearIncome),
  ZongShouR: toWanYuan(currentIncome),
  ZongShouRZZL: growthOf(currentIncome, lastYearIncome)
})

const incomeFieldsOf = (careSetting: CareSetting, currentCounts: Counts, lastYearCounts: Counts) => ({
  ...incomeGrowthFields(currentCounts[`${careSetting}income`], lastYearCounts[`${careSetting}income`]),
  YouXiaoSR: toWanYuan(currentCounts[`${careSetting}effective`]),
  YouXiaoSRZZL: growthOf(currentCounts[`${careSetting}effective`], lastYearCounts[`${careSetting}effective`])
})

const drugFieldsOf = (careSetting: CareSetting, currentCounts: Counts) => ({
  ZongShouR: toWanYuan(currentCounts[`${careSetting}income`]),
  YaoPinSR: toWanYuan(currentCounts[`${careSetting}drugs`]),
  CaoYaoSR: toWanYuan(currentCounts[`${careSetting}herbs`]),
  YaoZhanB: drugRatioOf(currentCounts, careSetting)
})

import type {
  DepartmentDailySummary,
  DirectorDailySummary,
  ReportTrendAnswer
} from '../../../src/script/rows/reports'
import { dayText } from '../../dates'
import { Random } from '../../random'
import { defineActions, refuse, type Context } from '../../service'
import { dayOf, daysOfMonth, daysOfPeriod, yearBefore } from '../../world/figures/days'
import {
  drugRatio,
  growthOf,
  Ledger,
  money,
  percentOf,
  type Area,
  type Counts
} from '../../world/figures/figures'

type Params = Record<string, string>
type Measure = (counts: Counts) => number

const visitKinds: Record<string, keyof Counts> = {
  全部: 'visits',
  普通: 'ordinary',
  专家: 'expert',
  名医: 'famous',
  急诊: 'emergency'
}
const movements: Record<string, keyof Counts> = {
  出院人数: 'discharged',
  入院人数: 'admitted',
  在院人数: 'occupied'
}
const grades: Record<string, keyof Counts> = { 三类手术: 'third', 四类手术: 'fourth' }

function countOf(kinds: Record<string, keyof Counts>, kind: string): Measure {
  const name = kinds[kind] ?? refuse('统计类型不正确')
  return counts => counts[name]
}

export default defineActions({
  'API_BingRenYW.svc': {
    GetYuanZhangReportMain({ YuanQuID, Date: date }, context): DirectorDailySummary {
      const ledger = new Ledger(context)
      const day = ledger.total(ledger.departments(YuanQuID), [dayOf(date)])
      const random = new Random(`insured ${date}`)
      const shares = { MZ: random.between(0.6, 0.7), ZY: random.between(0.74, 0.84) }
      function paid(area: Area, field: string, total: number, unit = money) {
        const insured = Math.round(total * shares[area])
        return { [`${area}${field}YB`]: unit(insured), [`${area}${field}ZF`]: unit(total - insured) }
      }
      const takings = (area: Area) => ({
        ...paid(area, 'ZongShouR', day[`${area}income`]),
        ...paid(area, 'YouXiaoSR', day[`${area}effective`]),
        ...paid(area, 'YaoPinSR', day[`${area}drugs`]),
        [`${area}CaoYaoSR`]: money(day[`${area}herbs`])
      })
      return {
        ...paid('MZ', 'RenCi', day.visits, Number),
        ...takings('MZ'),
        ...takings('ZY'),
        ZYEDingCW: day.beds,
        ZYShiYongCW: day.occupied
      }
    },

    /** The current month is compared with as many days of the same month last year. */
    GetYuanZhangReportQYYSRFX({ YuanQuID, Date: year }, context) {
      const ledger = new Ledger(context)
      function income(days: Date[]) {
        const { MZincome, ZYincome } = ledger.total(ledger.departments(YuanQuID), days)
        return MZincome + ZYincome
      }
      return Array.from({ length: 12 }, (_, month) =>
        daysOfMonth(Number(year), month).filter(day => day <= context.now)
      )
        .filter(days => days.length)
        .map((days, month) => ({
          Month: `${month + 1}月`,
          ...againstLastYear(income(days), income(daysOfMonth(year - 1, month).slice(0, days.length)))
        }))
    },

    /** Leaders of the hospital get the first ward. */
    GetKeShiReportMain({ Date: date, ShiJianLX, ZhiGongID }, context): DepartmentDailySummary {
      const person = context.institution.person(String(ZhiGongID)) ?? refuse('未找到该职工')
      const department = person.wards[0] ?? person.department
      const counts = new Ledger(context).total([department], daysOfPeriod(dayOf(date), ShiJianLX))
      return {
        KeShiMC: department.name,
        MZZongShouR: money(counts.MZincome),
        MZYaoZhanB: drugRatio(counts, 'MZ'),
        MZYouXiaoSRB: percentOf(counts.MZeffective, counts.MZincome),
        MZJieZhenRC: counts.visits,
        ZYZongShouR: money(counts.ZYincome),
        ZYYaoZhanB: drugRatio(counts, 'ZY'),
        ZYYouXiaoSRB: percentOf(counts.ZYeffective, counts.ZYincome),
        ZYShiYongQD: percentOf(counts.ZYdrugs, counts.occupied * 12)
      }
    },

    GetYuanZhangReportMZGHRC: (params, context) =>
      trend(params, context, countOf(visitKinds, params.MenZhenLX), day => ({
        PuTongMZ: day.ordinary,
        ZhuanJiaMZ: day.expert,
        MingYiMZ: day.famous,
        JiZhen: day.emergency
      })),
    GetYuanZhangReportMZSRFX: (params, context) => incomeTrend('MZ', params, context),
    GetYuanZhangReportMZYZB: (params, context) => drugTrend('MZ', params, context),

    GetYuanZhangReportZYCRYFX: (params, context) =>
      trend(params, context, countOf(movements, params.ChuRuYLX), day => ({
        ChuYuanRS: day.discharged,
        RuYuanRS: day.admitted,
        ZaiYuanRS: day.occupied,
        ChuangWeiSYL: percentOf(day.occupied, day.beds)
      })),
    GetYuanZhangReportZYSRFX: (params, context) => incomeTrend('ZY', params, context),
    GetYuanZhangReportZYSSQK: (params, context) =>
      trend(params, context, countOf(grades, params.ShouShuLX), day => ({
        SanLeiRS: day.third,
        SiLeiRS: day.fourth
      })),
    GetYuanZhangReportZYYZB: (params, context) => drugTrend('ZY', params, context),

    GetYuanZhangReportMZKSXQ: (params, context) =>
      byDepartment('MZ', params, context, (current, lastYear) => {
        const tables = [
          {
            JieZhenRC: current.visits,
            JieZhenRCZZL: growthOf(current.visits, lastYear.visits),
            YaoZhanB: drugRatio(current, 'MZ')
          },
          incomeRow('MZ', current, lastYear),
          drugRow('MZ', current)
        ]
        return tables[params.BaoBiaoLX - 1] ?? refuse('报表类型不正确')
      }),

    GetYuanZhangReportZYKSXQ: (params, context) =>
      byDepartment('ZY', params, context, (current, lastYear, day) => {
        const tables: Record<string, object> = {
          1: { ...incomeRow('ZY', current, lastYear), YaoZhanB: drugRatio(current, 'ZY') },
          2: {
            ZaiChuangRS: day.occupied,
            ChuangWeiSYL: percentOf(current.occupied, current.beds),
            SiLeiRS: current.fourth,
            SiLeiRSZZL: growthOf(current.fourth, lastYear.fourth)
          },
          4: drugRow('ZY', current)
        }
        return tables[params.BaoBiaoLX] ?? refuse('报表类型不正确')
      }),

    GetYuanZhangReportZYKSCRYXQ: (params, context) =>
      byDepartment('ZY', params, context, (current, lastYear, day) => ({
        ChuYuanRS: current.discharged,
        ChuYuanRSZZL: growthOf(current.discharged, lastYear.discharged),
        RuYuanRS: current.admitted,
        RuYuanRSZZL: growthOf(current.admitted, lastYear.admitted),
        ZaiYuanRS: day.occupied
      }))
  }
})

function trend(
  params: Params,
  context: Context,
  measure: Measure,
  tiles: (day: Counts) => object
): ReportTrendAnswer {
  const ledger = new Ledger(context)
  const total = (days: Date[]) => ledger.total(ledger.departments(params.YuanQuID), days)
  const days = daysOfPeriod(dayOf(params.ChaXunRQ), params.ShiJianLX)
  return {
    ...tiles(total(days.slice(-1))),
    Total: measure(total(days)),
    LastYearTotal: measure(total(yearBefore(days))),
    XData: days.map(day => dayText(day).slice(5)),
    YearData: days.map(day => measure(total([day]))),
    LastYearData: yearBefore(days).map(day => measure(total([day])))
  }
}

const incomeTrend = (area: Area, params: Params, context: Context) =>
  trend(
    params,
    context,
    counts =>
      money(
        counts[params.ShouRuLX === '有效收入' ? (`${area}effective` as const) : (`${area}income` as const)]
      ),
    day => ({ ZongShouR: money(day[`${area}income`]), YouXiaoSR: money(day[`${area}effective`]) })
  )

const drugTrend = (area: Area, params: Params, context: Context) =>
  trend(
    params,
    context,
    counts => drugRatio(counts, area),
    day => ({ YaoZhanBi: drugRatio(day, area) })
  )

/** Departments with income. `row` gets counts of the period, of the same period last year, and of the last day. */
function byDepartment(
  area: Area,
  params: Params,
  context: Context,
  row: (current: Counts, lastYear: Counts, day: Counts) => object
) {
  const ledger = new Ledger(context)
  const days = daysOfPeriod(dayOf(params.ChaXunRQ), params.ShiJianLX)
  return ledger.departments(params.YuanQuID).flatMap(department => {
    const [current, lastYear, day] = [days, yearBefore(days), days.slice(-1)].map(some =>
      ledger.total([department], some)
    )
    return current[`${area}income`] ? { KeShiMC: department.name, ...row(current, lastYear, day) } : []
  })
}

const againstLastYear = (current: number, lastYear: number) => ({
  LastZongShouR: money(lastYear),
  ZongShouR: money(current),
  ZongShouRZZL: growthOf(current, lastYear)
})

const incomeRow = (area: Area, current: Counts, lastYear: Counts) => ({
  ...againstLastYear(current[`${area}income`], lastYear[`${area}income`]),
  YouXiaoSR: money(current[`${area}effective`]),
  YouXiaoSRZZL: growthOf(current[`${area}effective`], lastYear[`${area}effective`])
})

const drugRow = (area: Area, current: Counts) => ({
  ZongShouR: money(current[`${area}income`]),
  YaoPinSR: money(current[`${area}drugs`]),
  CaoYaoSR: money(current[`${area}herbs`]),
  YaoZhanB: drugRatio(current, area)
})

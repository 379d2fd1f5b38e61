import type { ReportFigures } from '../../../src/script/rows/reports'
import { addDays, atHour, dayText } from '../../dates'
import { Random } from '../../random'
import { defineActions, type Context } from '../../service'
import type { Department } from '../../world/departments'
import { parseDay, daysBetween, daysOfMonth } from '../../world/figures/days'
import { Ledger, percentOf, type Counts } from '../../world/figures/figures'
import { occupancyOf } from '../../world/figures/occupancy'

/** This month and this year are counted up to yesterday. */
function daysByPeriodAt(now: Date) {
  const [today, year, month] = [atHour(now, 0), now.getFullYear(), now.getMonth()]
  const yesterday = addDays(today, -1)
  return {
    BenRi: [today],
    ZuoRi: [yesterday],
    BenYue: daysBetween(new Date(year, month), yesterday),
    ShangYue: daysOfMonth(year, month - 1),
    BenNian: daysBetween(new Date(year, 0), yesterday)
  }
}

/** Returns a function that gives one count for every period, under the period's name and a suffix. */
function createPeriodCounter(departments: Department[], context: Context) {
  const ledger = new Ledger(context)
  const totalsByPeriod = Object.entries(daysByPeriodAt(context.now)).map(
    ([name, days]) => [name, ledger.sumCounts(departments, days)] as const
  )
  return (measure: (counts: Counts) => number | null, suffix = ''): ReportFigures =>
    Object.fromEntries(totalsByPeriod.map(([name, counts]) => [name + suffix, measure(counts)]))
}

/** Kind, exam, device, price in 元, and how many a day. */
const deviceExams = [
  ['US', '腹部彩超', '彩超1号机', 120, 96],
  ['US', '心脏彩超', '彩超2号机', 210, 48],
  ['CT', '胸部CT平扫', '64排CT', 230, 110],
  ['CT', '冠状动脉CT成像', '256排CT', 860, 14],
  ['MRI', '头颅MRI平扫', '3.0T磁共振', 520, 36],
  ['MRI', '腰椎MRI平扫', '1.5T磁共振', 480, 28],
  ['ECG', '常规心电图', '心电图机', 26, 150]
] as const

// Where the parameter is called `campusNumber`, it is just the number of a campus.
export default defineActions({
  'API_GongYongYW.svc': {
    GetYiLiaoYWSJ_MZ(campusNumber, context) {
      const countByPeriod = createPeriodCounter(new Ledger(context).departments(campusNumber), context)
      const measureByTitle: Record<string, (counts: Counts) => number | null> = {
        门急诊总计: counts => counts.visits,
        '其中：': () => null,
        普通门诊: counts => counts.ordinary,
        急诊: counts => counts.emergency,
        专家门诊合计: counts => counts.expert + counts.famous,
        专家门诊: counts => counts.expert,
        名医门诊: counts => counts.famous,
        出诊医生数: counts => counts.doctors
      }
      return Object.entries(measureByTitle).map(([XiangMuMC, measure]) => ({
        XiangMuMC,
        ...countByPeriod(measure)
      }))
    },

    GetYiLiaoYWSJ_ZY(campusNumber, context) {
      const ledger = new Ledger(context)
      const wardDepartments = ledger.wardDepartments(campusNumber)
      const { freeBedCount, extraBedCount, preadmittedCount } = occupancyOf(
        context.institution,
        wardDepartments,
        context.now
      )
      return Object.values(daysByPeriodAt(context.now)).map((days, index) => {
        const { admitted, discharged, beds, occupied } = ledger.sumCounts(wardDepartments, days)
        const lastDayTotal = ledger.sumCounts(wardDepartments, days.slice(-1))
        return {
          RuYuanRS: admitted,
          ChuYuanRS: discharged,
          ZaiYuanRS: lastDayTotal.occupied,
          KaiFangZCR: beds,
          ZhanYongZCR: occupied,
          KongChuangShu: index ? lastDayTotal.beds - lastDayTotal.occupied + extraBedCount : freeBedCount,
          YuZhuYRS: preadmittedCount,
          JiaChuangShu: extraBedCount,
          WuChuangRYS: 0,
          ChuangWeiSYL: percentOf(occupied, beds)
        }
      })
    },

    GetYiLiaoYWSJ_SS(campusNumber, context) {
      const wardDepartments = new Ledger(context).wardDepartments(campusNumber)
      const createRow = (KeShiMC: string, rowDepartments: Department[]): ReportFigures => ({
        KeShiMC,
        ...createPeriodCounter(rowDepartments, context)(counts => counts.operations)
      })
      return [
        createRow('全院合计', wardDepartments),
        ...wardDepartments.map(one => createRow(one.name, [one])).filter(one => one.ShangYue)
      ]
    },

    /** A row has null for kinds that it doesn't count. */
    GetGongLiSSList(campusNumber, context) {
      const wardDepartments = new Ledger(context).wardDepartments(campusNumber)
      const countNameBySuffix = { jx4l: 'fourth', jxwc: 'keyhole', jx4lsc: 'fourthKeyhole' } as const
      function createRow(KeShiMC: string, rowDepartments: Department[], onlySuffix?: string): ReportFigures {
        const countByPeriod = createPeriodCounter(rowDepartments, context)
        const figureSets = Object.entries(countNameBySuffix).map(([suffix, countName]) => {
          const values = countByPeriod(counts => counts[countName], suffix)
          const isShown = onlySuffix ? onlySuffix === suffix : Object.values(values).some(Boolean)
          return isShown ? values : countByPeriod(() => null, suffix)
        })
        return Object.assign({ KeShiMC }, ...figureSets)
      }
      return [
        createRow('绩效4类总计', wardDepartments, 'jx4l'),
        createRow('绩效微创总计', wardDepartments, 'jxwc'),
        createRow('绩效4类微创总计', wardDepartments, 'jx4lsc'),
        ...wardDepartments
          .map(one => createRow(one.name, [one]))
          .filter(one => one.BenRijx4l !== null || one.BenRijxwc !== null)
      ]
    },

    GetYiJiKSGZL({ KaiShiRQ, JieShuRQ, JianChaLX, LeiXing }, { institution, now }) {
      const days = daysBetween(parseDay(KaiShiRQ), parseDay(JieShuRQ)).filter(day => day <= now)
      const reportingDoctors = institution.staff.filter(({ department }) =>
        /影像|超声|心血管/.test(department.name)
      )
      const readerNameOf = (kind: string, index: number) =>
        reportingDoctors.filter(({ department }) =>
          department.name.includes({ US: '超声', ECG: '心血管' }[kind] ?? '影像')
        )[index % 3].name
      const rows = deviceExams
        .map(([kind, exam, device, price, usualDailyCount], index) => {
          const dailyCounts = days.map(day =>
            Math.round(
              usualDailyCount * new Random(`${exam} ${institution.id} ${dayText(day)}`).between(0.7, 1.2)
            )
          )
          const count = dailyCounts.reduce((sum, dailyCount) => sum + dailyCount, 0)
          const positiveCount = Math.round(count * new Random(exam).between(0.45, 0.85))
          return {
            kind,
            name: [readerNameOf(kind, index), exam, device][LeiXing - 1],
            count,
            positive: positiveCount,
            amount: count * price
          }
        })
        .filter(({ kind }) => !JianChaLX || kind === JianChaLX)
      const sumOf = (columnName: 'count' | 'positive' | 'amount') =>
        rows.reduce((sum, row) => sum + row[columnName], 0)
      const totalRow = {
        kind: '',
        name: '合计',
        count: sumOf('count'),
        positive: sumOf('positive'),
        amount: sumOf('amount')
      }
      return [...rows, totalRow].map(({ kind, name, count, positive, amount }) => ({
        JianChaLX: kind,
        XiangMuMC: name,
        JianChaCS: count,
        JianChaJE: amount,
        YangXingJC: positive,
        YangXingLv: count ? percentOf(positive, count) : '-'
      }))
    },

    GetJiaShiCangUrl: (_, { addressOf, institution }) =>
      addressOf(`outside/cockpit/${institution.id}/Administration`),
    GetYiDongBIUrl: (_, { addressOf, institution }) => addressOf(`outside/Bi/Mobile.html/${institution.id}`)
  }
})

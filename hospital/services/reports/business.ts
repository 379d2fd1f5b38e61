import type { Figures } from '../../../src/script/rows/reports'
import { addDays, atHour, dayText } from '../../dates'
import { Random } from '../../random'
import { defineActions, type Context } from '../../service'
import type { Department } from '../../world/departments'
import { dayOf, daysBetween, daysOfMonth } from '../../world/figures/days'
import { Ledger, percentOf, type Counts } from '../../world/figures/figures'
import { occupancy } from '../../world/figures/occupancy'

/** This month and this year are counted up to yesterday. */
function periodsAt(now: Date) {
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
function byPeriod(departments: Department[], context: Context) {
  const ledger = new Ledger(context)
  const totals = Object.entries(periodsAt(context.now)).map(
    ([name, days]) => [name, ledger.total(departments, days)] as const
  )
  return (count: (counts: Counts) => number | null, suffix = ''): Figures =>
    Object.fromEntries(totals.map(([name, counts]) => [name + suffix, count(counts)]))
}

/** Kind, exam, device, price in 元, and how many a day. */
const exams = [
  ['US', '腹部彩超', '彩超1号机', 120, 96],
  ['US', '心脏彩超', '彩超2号机', 210, 48],
  ['CT', '胸部CT平扫', '64排CT', 230, 110],
  ['CT', '冠状动脉CT成像', '256排CT', 860, 14],
  ['MRI', '头颅MRI平扫', '3.0T磁共振', 520, 36],
  ['MRI', '腰椎MRI平扫', '1.5T磁共振', 480, 28],
  ['ECG', '常规心电图', '心电图机', 26, 150]
] as const

// Where the parameter is called `campus`, it is just the number of a campus.
export default defineActions({
  'API_GongYongYW.svc': {
    GetYiLiaoYWSJ_MZ(campus, context) {
      const row = byPeriod(new Ledger(context).departments(campus), context)
      const items: Record<string, (counts: Counts) => number | null> = {
        门急诊总计: counts => counts.visits,
        '其中：': () => null,
        普通门诊: counts => counts.ordinary,
        急诊: counts => counts.emergency,
        专家门诊合计: counts => counts.expert + counts.famous,
        专家门诊: counts => counts.expert,
        名医门诊: counts => counts.famous,
        出诊医生数: counts => counts.doctors
      }
      return Object.entries(items).map(([XiangMuMC, count]) => ({ XiangMuMC, ...row(count) }))
    },

    GetYiLiaoYWSJ_ZY(campus, context) {
      const ledger = new Ledger(context)
      const wards = ledger.wards(campus)
      const { free, extra, preadmitted } = occupancy(context.institution, wards, context.now)
      return Object.values(periodsAt(context.now)).map((days, index) => {
        const { admitted, discharged, beds, occupied } = ledger.total(wards, days)
        const last = ledger.total(wards, days.slice(-1))
        return {
          RuYuanRS: admitted,
          ChuYuanRS: discharged,
          ZaiYuanRS: last.occupied,
          KaiFangZCR: beds,
          ZhanYongZCR: occupied,
          KongChuangShu: index ? last.beds - last.occupied + extra : free,
          YuZhuYRS: preadmitted,
          JiaChuangShu: extra,
          WuChuangRYS: 0,
          ChuangWeiSYL: percentOf(occupied, beds)
        }
      })
    },

    GetYiLiaoYWSJ_SS(campus, context) {
      const wards = new Ledger(context).wards(campus)
      const row = (KeShiMC: string, some: Department[]): Figures => ({
        KeShiMC,
        ...byPeriod(some, context)(counts => counts.operations)
      })
      return [row('全院合计', wards), ...wards.map(one => row(one.name, [one])).filter(one => one.ShangYue)]
    },

    /** A row has null for kinds that it doesn't count. */
    GetGongLiSSList(campus, context) {
      const wards = new Ledger(context).wards(campus)
      const kinds = { jx4l: 'fourth', jxwc: 'keyhole', jx4lsc: 'fourthKeyhole' } as const
      function row(KeShiMC: string, some: Department[], only?: string): Figures {
        const figures = byPeriod(some, context)
        const sets = Object.entries(kinds).map(([suffix, name]) => {
          const values = figures(counts => counts[name], suffix)
          const isShown = only ? only === suffix : Object.values(values).some(Boolean)
          return isShown ? values : figures(() => null, suffix)
        })
        return Object.assign({ KeShiMC }, ...sets)
      }
      return [
        row('绩效4类总计', wards, 'jx4l'),
        row('绩效微创总计', wards, 'jxwc'),
        row('绩效4类微创总计', wards, 'jx4lsc'),
        ...wards
          .map(one => row(one.name, [one]))
          .filter(one => one.BenRijx4l !== null || one.BenRijxwc !== null)
      ]
    },

    GetYiJiKSGZL({ KaiShiRQ, JieShuRQ, JianChaLX, LeiXing }, { institution, now }) {
      const days = daysBetween(dayOf(KaiShiRQ), dayOf(JieShuRQ)).filter(day => day <= now)
      const readers = institution.staff.filter(({ department }) => /影像|超声|心血管/.test(department.name))
      const readerOf = (kind: string, index: number) =>
        readers.filter(({ department }) =>
          department.name.includes({ US: '超声', ECG: '心血管' }[kind] ?? '影像')
        )[index % 3].name
      const rows = exams
        .map(([kind, exam, device, price, usual], index) => {
          const counts = days.map(day =>
            Math.round(usual * new Random(`${exam} ${institution.id} ${dayText(day)}`).between(0.7, 1.2))
          )
          const count = counts.reduce((all, one) => all + one, 0)
          const positive = Math.round(count * new Random(exam).between(0.45, 0.85))
          return {
            kind,
            name: [readerOf(kind, index), exam, device][LeiXing - 1],
            count,
            positive,
            amount: count * price
          }
        })
        .filter(({ kind }) => !JianChaLX || kind === JianChaLX)
      const total = (name: 'count' | 'positive' | 'amount') => rows.reduce((all, one) => all + one[name], 0)
      const all = {
        kind: '',
        name: '合计',
        count: total('count'),
        positive: total('positive'),
        amount: total('amount')
      }
      return [...rows, all].map(({ kind, name, count, positive, amount }) => ({
        JianChaLX: kind,
        XiangMuMC: name,
        JianChaCS: count,
        JianChaJE: amount,
        YangXingJC: positive,
        YangXingLv: count ? percentOf(positive, count) : '-'
      }))
    },

    GetJiaShiCangUrl: (_, { address, institution }) =>
      address(`outside/cockpit/${institution.id}/Administration`),
    GetYiDongBIUrl: (_, { address, institution }) => address(`outside/Bi/Mobile.html/${institution.id}`)
  }
})

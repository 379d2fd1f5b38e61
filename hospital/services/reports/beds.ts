import type { Bed } from '../../../src/script/rows/reports'
import { defineActions, type Context } from '../../service'
import type { WardDepartment } from '../../world/departments'
import { dayOf, daysBetween } from '../../world/figures/days'
import { Ledger, percentOf } from '../../world/figures/figures'
import { bedsOf, occupancy, patientsIn, withTotal } from '../../world/figures/occupancy'

const rate = (part: number, whole: number) => `${percentOf(part, whole).toFixed(2)}%`

export default defineActions({
  'API_BingRenYW.svc': {
    GetChuangWeiSYL({ YuanQuID }, context) {
      const wards = new Ledger(context).wards(YuanQuID)
      if (context.institution.id === '0009') return [pivot(wards, context)]
      return withTotal('全院', wards, (name, some, own) => {
        const { beds, taken } = occupancy(context.institution, some, context.now)
        return {
          BingQuID: own?.ward.id ?? '',
          BingQuMC: own ? `${own.ward.id} ${name}` : name,
          ChuangWeiZS: beds,
          ChuangWeiSY: taken,
          ShiYongLv: rate(taken, beds)
        }
      })
    },

    GetChuangWeiSYMX: ({ BingQuID }, context): Bed[] =>
      new Ledger(context)
        .wards()
        .filter(({ ward }) => ward.id === BingQuID)
        .flatMap(department => bedsOf(context.institution, department))
        .map(({ bed, isTaken }) => ({ ChuangWeiHao: bed, ShiYongZT: isTaken ? '1' : '0' }))
  },

  'API_GongYongYW.svc': {
    GetBingQuDTList({ YuanQuID, KaiShiSJ, JieShuSJ }, context) {
      const ledger = new Ledger(context)
      const days = daysBetween(dayOf(KaiShiSJ), dayOf(JieShuSJ)).filter(day => day <= context.now)
      return withTotal('全院', ledger.wards(YuanQuID), (KeShiMC, some) => {
        const { beds, occupied, admitted, discharged, moved } = ledger.total(some, days)
        return {
          KeShiMC,
          KaiFangZCR: beds,
          ZhanYongZCR: occupied,
          ChuangWeiSYL: beds ? occupied / beds : null,
          ChuangWeiZZL: beds ? (discharged * days.length) / beds : null,
          RuYuanRS: admitted,
          ChuYuanRS: discharged,
          ZhuanRuRS: moved,
          ZhuanChuRS: moved,
          ZaiYuanRS: ledger.total(some, days.slice(-1)).occupied
        }
      })
    },

    GetKeShiCWDTList({ KeShiIDs }, context) {
      const wards = new Ledger(context).wards().filter(({ id }) => KeShiIDs.includes(id))
      return withTotal('全院总计', wards, (KeShiMC, some) => {
        const { rated, taken, free, leaving, booked } = occupancy(context.institution, some, context.now)
        return context.institution.id === '52230005'
          ? { KeShiMC, ChungWeiShu: rated, MingRiCYS: taken, YuYueRS: rate(taken, rated) }
          : { KeShiMC, ChungWeiShu: rated, MingRiCYS: leaving, YuYueRS: booked, KongChuangShu: free }
      })
    },

    /** The parameter is just the number of a campus. */
    GetKongChuangQKList: (campus, context) =>
      withTotal('总计', new Ledger(context).wards(campus), (KeShiMC, some) => {
        const { rated, taken, free, extra, preadmitted } = occupancy(context.institution, some, context.now)
        return {
          KeShiMC,
          ZaiYuanRS: taken,
          EDingCW: rated,
          KongChuangShu: free,
          JiaChuangShu: extra,
          WuChuangRYS: 0,
          YuZhuYRS: preadmitted
        }
      })
  }
})

/** How many patients of each department lie in each ward, as two JSON texts. */
function pivot(wards: WardDepartment[], { institution }: Context) {
  const rows = withTotal('全院', wards, (科室名称, some) => ({
    科室名称,
    总共: some.flatMap(one => patientsIn(institution, one)).length,
    ...Object.fromEntries(some.map(one => [one.ward.id, patientsIn(institution, one).length]))
  }))
  return { ChuangWeiSY: JSON.stringify(wards.map(({ ward }) => ward.id)), ShiYongLv: JSON.stringify(rows) }
}

import type { Bed } from '../../../src/script/rows/reports'
import { defineActions, type Context } from '../../service'
import type { WardDepartment } from '../../world/departments'
import { parseDay, daysBetween } from '../../world/figures/days'
import { Ledger, percentOf } from '../../world/figures/figures'
import { bedsOf, occupancyOf, patientsIn, withTotal } from '../../world/figures/occupancy'

const percentText = (count: number, total: number) => `${percentOf(count, total).toFixed(2)}%`

export default defineActions({
  'API_BingRenYW.svc': {
    GetChuangWeiSYL({ YuanQuID }, context) {
      const wards = new Ledger(context).wards(YuanQuID)
      if (context.institution.id === '0009') return [createPivotTable(wards, context)]
      return withTotal('全院', wards, (name, rowWards, singleWard) => {
        const { bedCount: totalBedCount, occupiedBedCount } = occupancyOf(
          context.institution,
          rowWards,
          context.now
        )
        return {
          BingQuID: singleWard?.ward.id ?? '',
          BingQuMC: singleWard ? `${singleWard.ward.id} ${name}` : name,
          ChuangWeiZS: totalBedCount,
          ChuangWeiSY: occupiedBedCount,
          ShiYongLv: percentText(occupiedBedCount, totalBedCount)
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
      const days = daysBetween(parseDay(KaiShiSJ), parseDay(JieShuSJ)).filter(day => day <= context.now)
      return withTotal('全院', ledger.wards(YuanQuID), (KeShiMC, rowWards) => {
        const { beds, occupied, admitted, discharged, moved } = ledger.sumCounts(rowWards, days)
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
          ZaiYuanRS: ledger.sumCounts(rowWards, days.slice(-1)).occupied
        }
      })
    },

    GetKeShiCWDTList({ KeShiIDs }, context) {
      const wards = new Ledger(context).wards().filter(({ id }) => KeShiIDs.includes(id))
      return withTotal('全院总计', wards, (KeShiMC, rowWards) => {
        const { ratedBedCount, occupiedBedCount, freeBedCount, leavingCount, bookedCount } = occupancyOf(
          context.institution,
          rowWards,
          context.now
        )
        return context.institution.id === '52230005'
          ? {
              KeShiMC,
              ChungWeiShu: ratedBedCount,
              MingRiCYS: occupiedBedCount,
              YuYueRS: percentText(occupiedBedCount, ratedBedCount)
            }
          : {
              KeShiMC,
              ChungWeiShu: ratedBedCount,
              MingRiCYS: leavingCount,
              YuYueRS: bookedCount,
              KongChuangShu: freeBedCount
            }
      })
    },

    /** The parameter is just the number of a campus. */
    GetKongChuangQKList: (campusNumber, context) =>
      withTotal('总计', new Ledger(context).wards(campusNumber), (KeShiMC, rowWards) => {
        const { ratedBedCount, occupiedBedCount, freeBedCount, extraBedCount, preadmittedCount } =
          occupancyOf(context.institution, rowWards, context.now)
        return {
          KeShiMC,
          ZaiYuanRS: occupiedBedCount,
          EDingCW: ratedBedCount,
          KongChuangShu: freeBedCount,
          JiaChuangShu: extraBedCount,
          WuChuangRYS: 0,
          YuZhuYRS: preadmittedCount
        }
      })
  }
})

/** How many patients of each department lie in each ward, as two JSON texts. */
function createPivotTable(wards: WardDepartment[], { institution }: Context) {
  const rows = withTotal('全院', wards, (科室名称, rowWards) => ({
    科室名称,
    总共: rowWards.flatMap(one => patientsIn(institution, one)).length,
    ...Object.fromEntries(rowWards.map(one => [one.ward.id, patientsIn(institution, one).length]))
  }))
  return { ChuangWeiSY: JSON.stringify(wards.map(({ ward }) => ward.id)), ShiYongLv: JSON.stringify(rows) }
}

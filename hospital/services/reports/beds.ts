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
      const wardDepartments = new Ledger(context).wardDepartments(YuanQuID)
      if (context.institution.id === '0009') return [createPivotTable(wardDepartments, context)]
      return withTotal('全院', wardDepartments, (name, rowDepartments, singleDepartment) => {
        const { bedCount: totalBedCount, occupiedBedCount } = occupancyOf(
          context.institution,
          rowDepartments,
          context.now
        )
        return {
          BingQuID: singleDepartment?.ward.id ?? '',
          BingQuMC: singleDepartment ? `${singleDepartment.ward.id} ${name}` : name,
          ChuangWeiZS: totalBedCount,
          ChuangWeiSY: occupiedBedCount,
          ShiYongLv: percentText(occupiedBedCount, totalBedCount)
        }
      })
    },

    GetChuangWeiSYMX: ({ BingQuID }, context): Bed[] =>
      new Ledger(context)
        .wardDepartments()
        .filter(({ ward }) => ward.id === BingQuID)
        .flatMap(department => bedsOf(context.institution, department))
        .map(({ bed, isTaken }) => ({ ChuangWeiHao: bed, ShiYongZT: isTaken ? '1' : '0' }))
  },

  'API_GongYongYW.svc': {
    GetBingQuDTList({ YuanQuID, KaiShiSJ, JieShuSJ }, context) {
      const ledger = new Ledger(context)
      const days = daysBetween(parseDay(KaiShiSJ), parseDay(JieShuSJ)).filter(day => day <= context.now)
      return withTotal('全院', ledger.wardDepartments(YuanQuID), (KeShiMC, rowDepartments) => {
        const { beds, occupied, admitted, discharged, moved } = ledger.sumCounts(rowDepartments, days)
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
          ZaiYuanRS: ledger.sumCounts(rowDepartments, days.slice(-1)).occupied
        }
      })
    },

    GetKeShiCWDTList({ KeShiIDs }, context) {
      const wardDepartments = new Ledger(context).wardDepartments().filter(({ id }) => KeShiIDs.includes(id))
      return withTotal('全院总计', wardDepartments, (KeShiMC, rowDepartments) => {
        const { ratedBedCount, occupiedBedCount, freeBedCount, leavingCount, bookedCount } = occupancyOf(
          context.institution,
          rowDepartments,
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
      withTotal('总计', new Ledger(context).wardDepartments(campusNumber), (KeShiMC, rowDepartments) => {
        const { ratedBedCount, occupiedBedCount, freeBedCount, extraBedCount, preadmittedCount } =
          occupancyOf(context.institution, rowDepartments, context.now)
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
function createPivotTable(wardDepartments: WardDepartment[], { institution }: Context) {
  const rows = withTotal('全院', wardDepartments, (科室名称, rowDepartments) => ({
    科室名称,
    总共: rowDepartments.flatMap(one => patientsIn(institution, one)).length,
    ...Object.fromEntries(rowDepartments.map(one => [one.ward.id, patientsIn(institution, one).length]))
  }))
  return {
    ChuangWeiSY: JSON.stringify(wardDepartments.map(({ ward }) => ward.id)),
    ShiYongLv: JSON.stringify(rows)
  }
}

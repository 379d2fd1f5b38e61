import type { BedBookingRow, PlacedOrderRow } from '../../../src/script/rows/ordering'
import { dayText, timeText } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import { bedApplicationStatusOf } from '../../world/admission/bedApplications'
import { bedBookingsOf } from '../../world/orders/bookings'
import {
  orderedExamsOf,
  orderedExamsAndLabsOf,
  placedOrdersOf,
  type PlacedOrder
} from '../../world/orders/orders'
import { doctorVisitsOf } from '../../world/visit/records'

/** A doctor's orders, including those of visits, the newest first. */
function ordersOfDoctor({ institution, user, now }: Context): PlacedOrder[] {
  const visitOrders = doctorVisitsOf(institution, user, now).flatMap(({ id, patient, time, record }) =>
    record.yiShengJZE
      ? { id: `MZ${id}`, patient, isInHospital: false, createdAt: time, record: record.yiShengJZE }
      : []
  )
  return [...placedOrdersOf(institution, user), ...visitOrders]
    .filter(({ record }) => orderedExamsAndLabsOf(record).length)
    .sort((a, b) => b.createdAt.getTime() - a.createdAt.getTime())
}

const isCharged = ({ record }: PlacedOrder) =>
  orderedExamsAndLabsOf(record).some(item => String(item.ShouFeiSB) === '1')

function toOrderRow(order: PlacedOrder, JiuZhenYSID: string): PlacedOrderRow {
  const { id, patient, isInHospital, createdAt, record } = order
  const { JianChaFYMXRList, JianChaFY } = record.JianChaD || {}
  const JianChaList = orderedExamsOf(record).map(({ XiangMuMC, DanJia }) => ({
    XiangMuMC,
    FeiYongHJ: DanJia
  }))
  return {
    SHENQINGDANID: id,
    XingMing: patient.name,
    XingBie: patient.sex,
    NianLing: parseInt(patient.age),
    ShenFenZH: patient.identity,
    JiuZhenKH: patient.cardNumber,
    KaiDanSJ: timeText(createdAt),
    ZhuYuanBZ: isInHospital ? '1' : null,
    JiuZhenYSID,
    BiaoZhi: JianChaList.length ? '1' : '2',
    ShiFouKQX: Number(!isCharged(order)),
    JianChaD: JianChaList.length ? { JianChaList, JianChaFYMXRList, FeiYongHJ: JianChaFY } : null,
    JianYanDList: record.JianYanDList?.map(({ JianYanList, JianYanFY }) => ({
      JianYanList: JianYanList?.map(({ YiLiaoMC, DanJia }) => ({ YiLiaoMC, DanJia })),
      FeiYongHJ: JianYanFY
    }))
  }
}

export default defineActions({
  'API_YiDongZJ.svc': {
    AddKaiDan(
      { XingMing, XingBie, NianLing, ShenFenZH, JiuZhenKH, BingRenID, ZhuYuanBZ, JianChaD, JianYanDList },
      { institution, user, now }
    ) {
      if (!BingRenID || !XingMing) return refuse('患者信息不完整')
      const record = { JianChaD, JianYanDList }
      if (!orderedExamsAndLabsOf(record).length) return refuse('没有可开立的项目')
      const orders = placedOrdersOf(institution, user)
      const patient = {
        name: XingMing,
        sex: XingBie,
        age: NianLing,
        identity: ShenFenZH,
        cardNumber: JiuZhenKH
      }
      const id = `KD${user.staffNumber}${orders.length}`
      orders.push({ id, patient, isInHospital: ZhuYuanBZ === '1', createdAt: now, record })
    },

    GetKaiDanList: (_, context) =>
      ordersOfDoctor(context).map(order => toOrderRow(order, context.user.staffNumber)),

    /** If the order was made in a visit, it is also removed from the visit's record. */
    CancelKaiDan({ SHENQINGDANID }, context) {
      const order = ordersOfDoctor(context).find(({ id }) => id === SHENQINGDANID) ?? refuse('未找到该申请单')
      if (isCharged(order)) return refuse('该申请单已收费，不能取消')
      Object.assign(order.record, { JianChaD: null, JianYanDList: [] })
    }
  },

  'API_RuYuanSQ.svc': {
    GetHisRuYuanSQLB: (_, { hospital, user, now }) =>
      bedBookingsOf(hospital.world, user).map((application): BedBookingRow => {
        const { bookedBy, ...bookingFlags } = application.inHouseBooking!
        const { HuanZheID, XingMing, XingBie, NianLing, ShenFenZH, JiuZhenKH } = application.patient
        return {
          BingRenID: HuanZheID,
          XingMing,
          XingBie,
          NianLing: parseInt(String(NianLing)),
          ShenFenZH,
          JiuZhenKH,
          ShenQingSJ: timeText(application.createdAt),
          RuYuanBQMC: application.wardName.replace('病区', ''),
          RuYuanKSMC: application.departmentName,
          ChuangHao: application.decision?.bed || null,
          YuYueZYSJ: dayText(application.day),
          ...bookingFlags,
          ShiFouKQX: bedApplicationStatusOf(application, now) === '已预约' ? '1' : '0'
        }
      }),

    RuYuanSQQX({ YuYueBRID, RuYuanKSMC, YuYueZYSJ }, { hospital, user, now }) {
      const application =
        bedBookingsOf(hospital.world, user).find(
          ({ patient, departmentName, day }) =>
            patient.HuanZheID === String(YuYueBRID) &&
            departmentName === RuYuanKSMC &&
            dayText(day) === YuYueZYSJ
        ) ?? refuse('未找到该申请')
      const status = bedApplicationStatusOf(application, now)
      if (status !== '已预约') return refuse(`该申请${status}，不能取消`)
      application.isCancelled = true
    }
  }
})

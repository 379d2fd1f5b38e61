import type { BedBookingRow, PlacedOrderRow } from '../../../src/script/rows/ordering'
import { dayText, timeText } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import { admissionStatus } from '../../world/admission/admissions'
import { bedsBy } from '../../world/orders/bookings'
import { examsOf, itemsOf, placedOrders, type PlacedOrder } from '../../world/orders/orders'
import { visitsOf } from '../../world/visit/records'

/** A doctor's orders, including those of visits, the newest first. */
function ordersOf({ institution, user, now }: Context): PlacedOrder[] {
  const inVisits = visitsOf(institution, user, now).flatMap(({ id, patient, time, record }) =>
    record.yiShengJZE
      ? { id: `MZ${id}`, patient, isInHospital: false, made: time, record: record.yiShengJZE }
      : []
  )
  return [...placedOrders(institution, user), ...inVisits]
    .filter(({ record }) => itemsOf(record).length)
    .sort((a, b) => b.made.getTime() - a.made.getTime())
}

const isCharged = ({ record }: PlacedOrder) => itemsOf(record).some(item => String(item.ShouFeiSB) === '1')

function orderRow(order: PlacedOrder, JiuZhenYSID: string): PlacedOrderRow {
  const { id, patient, isInHospital, made, record } = order
  const { JianChaFYMXRList, JianChaFY } = record.JianChaD || {}
  const JianChaList = examsOf(record).map(({ XiangMuMC, DanJia }) => ({ XiangMuMC, FeiYongHJ: DanJia }))
  return {
    SHENQINGDANID: id,
    XingMing: patient.name,
    XingBie: patient.sex,
    NianLing: parseInt(patient.age),
    ShenFenZH: patient.identity,
    JiuZhenKH: patient.card,
    KaiDanSJ: timeText(made),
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
      if (!itemsOf(record).length) return refuse('没有可开立的项目')
      const orders = placedOrders(institution, user)
      const patient = { name: XingMing, sex: XingBie, age: NianLing, identity: ShenFenZH, card: JiuZhenKH }
      const id = `KD${user.number}${orders.length}`
      orders.push({ id, patient, isInHospital: ZhuYuanBZ === '1', made: now, record })
    },

    GetKaiDanList: (_, context) => ordersOf(context).map(order => orderRow(order, context.user.number)),

    /** If the order was made in a visit, it is also removed from the visit's record. */
    CancelKaiDan({ SHENQINGDANID }, context) {
      const order = ordersOf(context).find(({ id }) => id === SHENQINGDANID) ?? refuse('未找到该申请单')
      if (isCharged(order)) return refuse('该申请单已收费，不能取消')
      Object.assign(order.record, { JianChaD: null, JianYanDList: [] })
    }
  },

  'API_RuYuanSQ.svc': {
    GetHisRuYuanSQLB: (_, { hospital, user, now }) =>
      bedsBy(hospital.world, user).map((admission): BedBookingRow => {
        const { by, ...flags } = admission.inHouse!
        const { HuanZheID, XingMing, XingBie, NianLing, ShenFenZH, JiuZhenKH } = admission.patient
        return {
          BingRenID: HuanZheID,
          XingMing,
          XingBie,
          NianLing: parseInt(String(NianLing)),
          ShenFenZH,
          JiuZhenKH,
          ShenQingSJ: timeText(admission.made),
          RuYuanBQMC: admission.ward.replace('病区', ''),
          RuYuanKSMC: admission.department,
          ChuangHao: admission.decision?.bed || null,
          YuYueZYSJ: dayText(admission.day),
          ...flags,
          ShiFouKQX: admissionStatus(admission, now) === '已预约' ? '1' : '0'
        }
      }),

    RuYuanSQQX({ YuYueBRID, RuYuanKSMC, YuYueZYSJ }, { hospital, user, now }) {
      const admission =
        bedsBy(hospital.world, user).find(
          ({ patient, department, day }) =>
            patient.HuanZheID === String(YuYueBRID) && department === RuYuanKSMC && dayText(day) === YuYueZYSJ
        ) ?? refuse('未找到该申请')
      const status = admissionStatus(admission, now)
      if (status !== '已预约') return refuse(`该申请${status}，不能取消`)
      admission.isCancelled = true
    }
  }
})

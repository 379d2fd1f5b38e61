import type { ServiceValue } from '@/script/serviceValue'
import type { BedBookingRow, PlacedOrderRow, RegistrationRow } from '@/script/rows/ordering'
import type { UntypedAction, SaveParams } from '@/script/saves'
import { session } from '@/script/session'
import type { EventNameWith } from '@/shell/events'

/** Something that a doctor books or orders: how it is listed, whose it is and how it is cancelled. */
export interface BookingKind<
  Row,
  CancelAction extends keyof SaveParams = 'SaveGuaHaoYYTH' | 'CancelKaiDan' | 'RuYuanSQQX'
> {
  name: string
  listAction: UntypedAction
  detailPage: string
  reloadEvent: EventNameWith<Record<string, never>>
  toPerson: (row: Row) => { name: ServiceValue; age: ServiceValue; sex: ServiceValue }
  cancelAction: CancelAction
  toCancelParams: (row: Row) => SaveParams[CancelAction]
}

const toPerson = (row: PlacedOrderRow | BedBookingRow) => ({
  name: row.XingMing,
  age: row.NianLing,
  sex: row.XingBie
})

export const registrationKind: BookingKind<RegistrationRow, 'SaveGuaHaoYYTH'> = {
  name: '挂号',
  listAction: 'GetGuaHaoYYXX',
  detailPage: 'html/DianZiKD/GuaHaoXQ_win',
  reloadEvent: 'updateGuaHaoLB',
  toPerson: row => ({ name: row.BINGRENXM, age: row.BINGRENNL, sex: row.BINGRENXB }),
  cancelAction: 'SaveGuaHaoYYTH',
  toCancelParams: row => ({
    QUHAOMM: row.QUHAOMM,
    JIGOUDM: session('CS_HospitalID'),
    KESHIMC: row.KESHIMC,
    YISHENGXM: row.YISHENGXM,
    GUAHAOXH: row.GUAHAOXH,
    XINGMING: row.BINGRENXM,
    JIUZHENKH: row.JIUZHENKH,
    JIUZHENSJD: row.JIUZHENSJD,
    BingRenID: row.JiuZhenKH,
    ZhiGongGH: session('ZhiGongID')
  })
}

export const orderKind: BookingKind<PlacedOrderRow, 'CancelKaiDan'> = {
  name: '检查检验单',
  listAction: 'GetKaiDanList',
  detailPage: 'html/DianZiKD/JianChaJYXQ_win',
  reloadEvent: 'UpdateKaiDanJYJCLB',
  toPerson,
  cancelAction: 'CancelKaiDan',
  toCancelParams: row => ({
    SHENQINGDANID: row.SHENQINGDANID,
    ZhuYuanBZ: row.ZhuYuanBZ,
    JiuZhenYSID: row.JiuZhenYSID,
    BiaoZhi: row.BiaoZhi,
    BingRenID: row.JiuZhenKH,
    BingRenXM: row.XingMing,
    ZhiGongGH: session('ZhiGongID')
  })
}

export const bedKind: BookingKind<BedBookingRow, 'RuYuanSQQX'> = {
  name: '床位预约',
  listAction: 'GetHisRuYuanSQLB',
  detailPage: 'html/DianZiKD/ChuangWeiXQ_win',
  reloadEvent: 'updateChuangWeiLB',
  toPerson,
  cancelAction: 'RuYuanSQQX',
  toCancelParams: row => ({
    YuYueBRID: row.BingRenID,
    JiuZhenKH: row.JiuZhenKH,
    XingMing: row.XingMing,
    RuYuanKSMC: row.RuYuanKSMC,
    RuYuanBQMC: row.RuYuanBQMC,
    YuYueZYSJ: row.YuYueZYSJ,
    BingRenID: row.BingRenID,
    ZhiGongGH: session('ZhiGongID')
  })
}

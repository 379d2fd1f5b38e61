import type { Loose } from '@/script/loose'
import type { BedBookingRow, PlacedOrderRow, RegistrationRow } from '@/script/rows/ordering'
import type { OtherAction, Saves } from '@/script/saves'
import { session } from '@/script/session'
import type { EventWith } from '@/shell/events'

/** Something that a doctor books or orders: how it is listed, whose it is and how it is cancelled. */
export interface Kind<Row, Cancel extends keyof Saves = 'SaveGuaHaoYYTH' | 'CancelKaiDan' | 'RuYuanSQQX'> {
  name: string
  action: OtherAction
  detail: string
  reloadEvent: EventWith<Record<string, never>>
  person: (row: Row) => { name: Loose; age: Loose; sex: Loose }
  cancelAction: Cancel
  cancelParams: (row: Row) => Saves[Cancel]
}

const person = (row: PlacedOrderRow | BedBookingRow) => ({
  name: row.XingMing,
  age: row.NianLing,
  sex: row.XingBie
})

export const registrations: Kind<RegistrationRow, 'SaveGuaHaoYYTH'> = {
  name: '挂号',
  action: 'GetGuaHaoYYXX',
  detail: 'html/DianZiKD/GuaHaoXQ_win',
  reloadEvent: 'updateGuaHaoLB',
  person: row => ({ name: row.BINGRENXM, age: row.BINGRENNL, sex: row.BINGRENXB }),
  cancelAction: 'SaveGuaHaoYYTH',
  cancelParams: row => ({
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

export const orders: Kind<PlacedOrderRow, 'CancelKaiDan'> = {
  name: '检查检验单',
  action: 'GetKaiDanList',
  detail: 'html/DianZiKD/JianChaJYXQ_win',
  reloadEvent: 'UpdateKaiDanJYJCLB',
  person,
  cancelAction: 'CancelKaiDan',
  cancelParams: row => ({
    SHENQINGDANID: row.SHENQINGDANID,
    ZhuYuanBZ: row.ZhuYuanBZ,
    JiuZhenYSID: row.JiuZhenYSID,
    BiaoZhi: row.BiaoZhi,
    BingRenID: row.JiuZhenKH,
    BingRenXM: row.XingMing,
    ZhiGongGH: session('ZhiGongID')
  })
}

export const beds: Kind<BedBookingRow, 'RuYuanSQQX'> = {
  name: '床位预约',
  action: 'GetHisRuYuanSQLB',
  detail: 'html/DianZiKD/ChuangWeiXQ_win',
  reloadEvent: 'updateChuangWeiLB',
  person,
  cancelAction: 'RuYuanSQQX',
  cancelParams: row => ({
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

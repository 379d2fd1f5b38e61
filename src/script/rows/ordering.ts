import type { Loose } from '../loose'
import type { Fields } from './visit'

/** `ShouFeiSB` 1: charged. `KeShiMC` is the department that carries the order out. */
type Ordered = Fields<'DanJia' | 'KeShiID' | 'KeShiMC' | 'KaiDanSJ' | 'ShouFeiSB' | 'PinYinMa'>

export type ExamTypeRow = Fields<'LeiXingID' | 'LeiXingMC'>

/** A body part or a direction. `ShiFouDX` 0: it excludes all others. */
export type ExamOptionRow = Fields<'XiangMuMC' | 'ShiFouDX' | 'ischoosed'>

/**
 * `ShiFouMJ` 1: an exam that can be ordered, else a group. `ShiFouDBW` asks for body parts, `ShiFouYFX` and
 * `ShiFouYZW` for directions.
 */
export interface ExamCatalogueItem
  extends
    Ordered,
    Fields<
      | 'XiangMuID'
      | 'XiangMuMC'
      | 'LeiXingID'
      | 'CengJi'
      | 'FuLeiXH'
      | 'ShiFouMJ'
      | 'ShiFouDBW'
      | 'ShiFouYFX'
      | 'ShiFouYZW'
      | 'ShiFouZQ'
    > {
  DuoBuWMCList?: ExamOptionRow[] | null
  FangXiangMCList?: ExamOptionRow[] | null
}

export type ExamOrderItem = ExamCatalogueItem & Fields<'BuWeiMC' | 'FangXiangMCXZ' | 'BingShiSM'>
export type ExamFeeRow = Fields<'YiLiaoMC' | 'DanJia' | 'ShuLiang'>

export interface ExamPricing {
  JianChaFYMXRList?: ExamFeeRow[] | '' | null
}

/** `JiaoPianF` 0: no film is charged. */
export interface ExamOrder extends ExamPricing, Fields<'JiaoPianF' | 'BingShiSM' | 'JianChaFY'> {
  JianChaList?: ExamOrderItem[] | null
  /** The fees still count a deleted item. Such an order is kept in a draft, but never sent. */
  isOutdated?: true
}

export interface PendingExam {
  JianChaXm: ExamOrderItem
  bwJson: Loose[]
  fxJson: Loose[]
  fy: Loose
  time: ''
}

export interface PendingExamOrder extends Fields<'JiaoPianF' | 'BingShiSM' | 'JianChaFY'> {
  JianChaXMList: PendingExam[]
  JianChaFYList: ExamFeeRow[]
}

export type SpecimenType = Fields<'YangBenLX' | 'YangBenLXMC' | 'HospitalID' | 'ID' | 'JiGouDM' | 'YiYuanMC'>

/** `zifei` 1: the patient pays. `jizhen` 1: an emergency. */
interface ChosenItemStyle extends Fields<'zifei' | 'jizhen'> {
  yangben?: SpecimenType
}

/** What lab items and treatments have in common. `ZiFuBL` 0: the patient pays. */
export interface CatalogueItem
  extends Ordered, Fields<'YiLiaoXH' | 'YiLiaoMC' | 'TaoCanYLXH' | 'ShuLiang' | 'ZiFuBL'> {
  style?: ChosenItemStyle
}

export interface LabItem
  extends CatalogueItem, Fields<'YangBenLX' | 'YangBenLXMC' | 'ShiFouJZ' | 'isChoose'> {
  /** Positions of the category that shows the item as chosen, and of the item's row there (-1 for none). */
  findex?: number
  cindex?: number
}

export interface LabCategory extends Fields<'FenLeiMC'> {
  FenLeiMXList?: LabItem[] | null
}

export type TreatmentItem = CatalogueItem & Fields<'ischoosed'>

type Remarks = Fields<'text1' | 'beizhu'>

export type LabOrder = { JianYanList?: LabItem[] | null; JianYanFY?: Loose } & Remarks
export type TreatmentOrder = { ZhiLiaoList?: TreatmentItem[] | null; ZhiLiaoFY?: Loose } & Remarks
export type ConfirmedLabOrder = { JianYanXMList: LabItem[]; JianYanFY: string } & Remarks
export type ConfirmedTreatmentOrder = { ZhiLiaoXMList: TreatmentItem[]; ZhiLiaoFY: string } & Remarks

/** All that is ordered for one patient. `JianChaD` is '' once the exam order has been deleted. */
export interface OrdersSectionRecord {
  JianChaD?: ExamOrder | '' | null
  JianYanDList?: LabOrder[] | null
  ZhiLiaoDList?: TreatmentOrder[] | null
}

/** `ShiFouKQX` 1: the row can be cancelled. */
type Listed = Fields<'JiuZhenKH' | 'ShiFouKQX'>
type Person = Fields<'XingMing' | 'NianLing' | 'XingBie' | 'ShenFenZH'>

export type RegistrationRow = Listed &
  Fields<
    | 'BINGRENXM'
    | 'BINGRENNL'
    | 'BINGRENXB'
    | 'KESHIMC'
    | 'JIUZHENRQ'
    | 'JIUZHENSJD'
    | 'GUAHAOSJ'
    | 'ZHENGJIANHM'
    | 'QUHAOMM'
    | 'YISHENGXM'
    | 'GUAHAOXH'
    | 'JIUZHENKH'
  >

export interface PlacedOrderRow
  extends Listed, Person, Fields<'KaiDanSJ' | 'SHENQINGDANID' | 'ZhuYuanBZ' | 'JiuZhenYSID' | 'BiaoZhi'> {
  JianChaD?:
    (ExamPricing & { JianChaList?: Fields<'XiangMuMC' | 'FeiYongHJ'>[] | null; FeiYongHJ?: Loose }) | null
  JianYanDList?: { JianYanList?: Fields<'YiLiaoMC' | 'DanJia'>[] | null; FeiYongHJ?: Loose }[] | null
}

export type BedBookingRow = Listed &
  Person &
  Fields<
    | 'ShenQingSJ'
    | 'RuYuanBQMC'
    | 'ChuangHao'
    | 'RuYuanKSMC'
    | 'YuYueZYSJ'
    | 'JiZhenBZ'
    | 'RiJianBF'
    | 'VIPBF'
    | 'QiangZhiZF'
    | 'BingRenID'
  >

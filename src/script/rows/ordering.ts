import type { ServiceValue } from '../serviceValue'
import type { OptionalFields } from './visit'

/** `ShouFeiSB` 1: charged. `KeShiMC` is the department that carries the order out. */
type OrderableItemFields = OptionalFields<
  'DanJia' | 'KeShiID' | 'KeShiMC' | 'KaiDanSJ' | 'ShouFeiSB' | 'PinYinMa'
>

export type ExamTypeRow = OptionalFields<'LeiXingID' | 'LeiXingMC'>

/** A body part or a direction. `ShiFouDX` 0: it excludes all others. */
export type ExamOptionRow = OptionalFields<'XiangMuMC' | 'ShiFouDX' | 'ischoosed'>

/**
 * `ShiFouMJ` 1: an exam that can be ordered, else a group. `ShiFouDBW` asks for body parts, `ShiFouYFX` and
 * `ShiFouYZW` for directions.
 */
export interface ExamCatalogueItem
  extends
    OrderableItemFields,
    OptionalFields<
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

export type ExamOrderItem = ExamCatalogueItem & OptionalFields<'BuWeiMC' | 'FangXiangMCXZ' | 'BingShiSM'>
export type ExamFeeRow = OptionalFields<'YiLiaoMC' | 'DanJia' | 'ShuLiang'>

export interface ExamPricing {
  JianChaFYMXRList?: ExamFeeRow[] | '' | null
}

/** `JiaoPianF` 0: no film is charged. */
export interface ExamOrder extends ExamPricing, OptionalFields<'JiaoPianF' | 'BingShiSM' | 'JianChaFY'> {
  JianChaList?: ExamOrderItem[] | null
  /** The fees still count a deleted item. Such an order is kept in a draft, but never sent. */
  isOutdated?: true
}

export interface PendingExam {
  JianChaXm: ExamOrderItem
  bwJson: ServiceValue[]
  fxJson: ServiceValue[]
  fy: ServiceValue
  time: ''
}

export interface PendingExamOrder extends OptionalFields<'JiaoPianF' | 'BingShiSM' | 'JianChaFY'> {
  JianChaXMList: PendingExam[]
  JianChaFYList: ExamFeeRow[]
}

export type SpecimenType = OptionalFields<
  'YangBenLX' | 'YangBenLXMC' | 'HospitalID' | 'ID' | 'JiGouDM' | 'YiYuanMC'
>

/** `zifei` 1: the patient pays. `jizhen` 1: an emergency. */
interface ChosenItemStyle extends OptionalFields<'zifei' | 'jizhen'> {
  yangben?: SpecimenType
}

/** What lab items and treatments have in common. `ZiFuBL` 0: the patient pays. */
export interface CatalogueItem
  extends
    OrderableItemFields,
    OptionalFields<'YiLiaoXH' | 'YiLiaoMC' | 'TaoCanYLXH' | 'ShuLiang' | 'ZiFuBL'> {
  style?: ChosenItemStyle
}

export interface LabItem
  extends CatalogueItem, OptionalFields<'YangBenLX' | 'YangBenLXMC' | 'ShiFouJZ' | 'isChoose'> {
  /** Positions of the category that shows the item as chosen, and of the item's row there (-1 for none). */
  findex?: number
  cindex?: number
}

export interface LabCategory extends OptionalFields<'FenLeiMC'> {
  FenLeiMXList?: LabItem[] | null
}

export type TreatmentItem = CatalogueItem & OptionalFields<'ischoosed'>

type RemarkFields = OptionalFields<'text1' | 'beizhu'>

export type LabOrder = { JianYanList?: LabItem[] | null; JianYanFY?: ServiceValue } & RemarkFields
export type TreatmentOrder = { ZhiLiaoList?: TreatmentItem[] | null; ZhiLiaoFY?: ServiceValue } & RemarkFields
export type ConfirmedLabOrder = { JianYanXMList: LabItem[]; JianYanFY: string } & RemarkFields
export type ConfirmedTreatmentOrder = { ZhiLiaoXMList: TreatmentItem[]; ZhiLiaoFY: string } & RemarkFields

/** All that is ordered for one patient. `JianChaD` is '' once the exam order has been deleted. */
export interface OrdersSectionRecord {
  JianChaD?: ExamOrder | '' | null
  JianYanDList?: LabOrder[] | null
  ZhiLiaoDList?: TreatmentOrder[] | null
}

/** `ShiFouKQX` 1: the row can be cancelled. */
type OrderListFields = OptionalFields<'JiuZhenKH' | 'ShiFouKQX'>
type PersonFields = OptionalFields<'XingMing' | 'NianLing' | 'XingBie' | 'ShenFenZH'>

export type RegistrationRow = OrderListFields &
  OptionalFields<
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
  extends
    OrderListFields,
    PersonFields,
    OptionalFields<'KaiDanSJ' | 'SHENQINGDANID' | 'ZhuYuanBZ' | 'JiuZhenYSID' | 'BiaoZhi'> {
  JianChaD?:
    | (ExamPricing & {
        JianChaList?: OptionalFields<'XiangMuMC' | 'FeiYongHJ'>[] | null
        FeiYongHJ?: ServiceValue
      })
    | null
  JianYanDList?:
    { JianYanList?: OptionalFields<'YiLiaoMC' | 'DanJia'>[] | null; FeiYongHJ?: ServiceValue }[] | null
}

export type BedBookingRow = OrderListFields &
  PersonFields &
  OptionalFields<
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

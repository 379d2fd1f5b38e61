import type { ServiceValue } from '../serviceValue'
import type { Appointment } from './clinic'
import type { OrdersSectionRecord } from './ordering'

/** Optional fields. Records of a visit may have others too, which are sent back unchanged. */
export type OptionalFields<Name extends string> = Partial<Record<Name, ServiceValue>>

type SectionIdField = 'HospitalID' | 'ID' | 'JieZhenUID'

/** Weight, temperature, heart rate, breathing, blood pressure, oxygen saturation. */
export type VitalSignField =
  'TiZhong' | 'TiWen' | 'XinLv' | 'HuXi' | 'ShouSuoYa' | 'ShuZhangYa' | 'ZhiMaiYang'
/** Past illnesses, marriage, allergies, family, habits. */
export type HistoryField = 'JiWangShi' | 'HunYuShi' | 'GuoMinShi' | 'JiaZuShi' | 'GeRenXG'

/** Section S: complaint, pictures, numbers of sons and daughters, vital signs and histories. */
export type SubjectiveSection = OptionalFields<
  | SectionIdField
  | 'YiShengJZSID'
  | 'ZhuSu'
  | 'TuPianDZ'
  | 'MaiBo'
  | 'NanHai'
  | 'NvHai'
  | VitalSignField
  | HistoryField
>

/** Section O: present illness, signs and the syndrome. */
export type ObjectiveSection = OptionalFields<
  SectionIdField | 'YiShengJZOID' | 'XianBingShi' | 'TiZheng' | 'ZhengXing'
>

/** An entry of section A. `ZhenDuanLX`: 1 待查, 2 确诊, 3 疑诊. `ZhongXiYBZ`: 1 Chinese, 0 western medicine. */
export type Diagnosis = OptionalFields<
  | SectionIdField
  | 'YiShengJZAID'
  | 'ICD'
  | 'ICD10'
  | 'ShunXuHao'
  | 'ZhenDuanID'
  | 'ZhenDuanLX'
  | 'ZhenDuanMC'
  | 'ZhenDuanSM'
  | 'ZhongXiYBZ'
  | 'ZuoFeiBZ'
  | 'zhenzheng'
>

/** Section P: the treatment opinion. */
export type PlanSection = OptionalFields<SectionIdField | 'YiShengJZPID' | 'ChuLiYJ'>

/** Fields that a drug's catalogue row and a prescribed line have in common. */
type DrugField =
  | 'YaoPinID'
  | 'YaoPinMC'
  | 'YaoPinJG'
  | 'YaoPinJGID'
  | 'YaoPinCD'
  | 'PiShiBZ'
  | 'ZuiXiaoDW'
  | 'BaoZhuangDW'
  | 'BaoZhuangLiang'
  | 'TiJi'
  | 'TiJiDW'
  | 'ZhongLiang'
  | 'ZhongLiangDW'
  | 'ShenQingID'
  | 'GeiYaoFSID'
  | 'PinCiID'
  | 'PinLvCS'
  | 'YongYaoTS'
  | 'ZhuSheCS'
  | 'ShuLiang'

type PrescriptionIdField = 'ChuFangHM' | 'ChuFangID' | 'YiShengJZMID' | 'JieZhenUID'

/** What the doctor still has to check in a drug line. It stays on the phone. */
export interface DrugLineNotes {
  /** The expected unit, if the dose has another one. */
  usualUnit?: string
  /** The quantity was calculated for another usage. */
  isOutdated?: boolean
  /** The hospital has not checked the drug with this usage. */
  isUnchecked?: boolean
}

/**
 * One drug line. `MWeiZhi` is its position in a group: 0 alone, 1 head, 2 middle, 3 tail. Also enter a new field
 * in the places that `docs/visit.md` lists, or its input gets lost.
 */
export type PrescriptionItem = { notes?: DrugLineNotes } & OptionalFields<
  | DrugField
  | PrescriptionIdField
  | 'YiShengJZMXID'
  | 'ChuFangZH'
  | 'MWeiZhi'
  | 'FuYiZID'
  | 'ShunXuHao'
  | 'DanJia'
  | 'DanWei'
  | 'YaoPinGG'
  | 'YaoPinCDMC'
  | 'GeiYaoFSMC'
  | 'PinCiMC'
  | 'YiCiJL'
  | 'YiCiJLDW'
  | 'YongYaoSM'
  | 'YiBaoDJ'
  | 'YiShengZT'
  | 'ZuoFeiBZ'
>

/** An entry of section M. `ChuFangLX`: 1 western, 2 patent, 4 herbal medicine. `ShouFeiSB` 1: charged. */
export type PrescriptionRecord = { YiShengJZMXList: PrescriptionItem[] } & OptionalFields<
  | PrescriptionIdField
  | 'ChuFangLX'
  | 'ChuFangLXMC'
  | 'ChuFangLB'
  | 'ChuFangLBMC'
  | 'ChuFangJE'
  | 'ChuFangMXSL'
  | 'ShouFeiSB'
  | 'ZhongYaoTS'
  | 'ZhongYaoYF'
  | 'DaiJianBZ'
  | 'DaiJianTS'
  | 'YaoPinTSFFID'
  | 'YaoPinTSFFMC'
  | 'KaiDanYSID'
  | 'KaiDanYSXM'
  | 'CaoYaoFBZ'
  | 'TeShuFFID'
  | 'YiShengZT'
  | 'TieShu'
  | 'XiaoXiMa'
  | 'ZuoFeiBZ'
>

export interface ClinicVisitRecord {
  S: SubjectiveSection
  O: ObjectiveSection
  A: Diagnosis[]
  P: PlanSection
  M: PrescriptionRecord[]
  E: OrdersSectionRecord
}

/** A visit as the service answers it. */
export interface VisitDetailRow {
  yiShengJZS?: SubjectiveSection | null
  yiShengJZO?: ObjectiveSection | null
  yiShengJZAList?: Diagnosis[] | null
  yiShengJZP?: PlanSection | null
  yiShengJZMList?: PrescriptionRecord[] | null
  yiShengJZE?: OrdersSectionRecord | null
}

/** A visit as it is saved and kept as a draft. */
export interface VisitRecordBundle {
  YuYueJL: Appointment
  YiShengJZSList: SubjectiveSection[]
  YiShengJZOList: ObjectiveSection[]
  YiShengJZAList: Diagnosis[]
  YiShengJZPList: PlanSection[]
  YiShengJZMList: PrescriptionRecord[]
  YiShengJZE: OrdersSectionRecord
}

export interface VisitSaveForm extends VisitRecordBundle {
  MenZhenLB: string
  ChuFuZBZ: string
  JiuZhenID: string
  YiDongQMToken: string
  YiDongQMJMToken: string
  ShenFenZH: string
  JiuZhenKSID: string
  JiuZhenKS: string
}

export type DiagnosisRow = OptionalFields<
  'ZhenDuanID' | 'ZhenDuanMC' | 'ICD' | 'ZhongXiYBZ' | 'PinYinMa' | 'ZhenZhuang'
>

/** The diseases and syndromes that patent medicines are meant for. */
export interface DrugIndications {
  ZhenDuanList?: DiagnosisRow[] | null
  ZhenZhuangList?: OptionalFields<'ZhenZhuang'>[] | null
}

export interface EarlierVisit extends OptionalFields<'JiuZhenID' | 'JiuZhenKS' | 'JiuZhenRQ' | 'JiuZhenYS'> {
  ZhenDuanList?: DiagnosisRow[] | null
  yiShengJZS?: SubjectiveSection | null
}

export interface VisitTemplate extends OptionalFields<'MoBanBT' | 'MoBanNR'> {
  /** `MuBanLX`: ZS complaint, XBS present illness, TZ signs. */
  MoBanNRList?: OptionalFields<'MuBanLX' | 'MoBanNR'>[] | null
}

type UsageField = 'DanCiJL' | 'JiLiangDW' | 'GeiYaoFSID' | 'GeiYaoFS' | 'PinCiID' | 'PinCi' | 'ShiYongTS'

export type DrugCatalogueRow = OptionalFields<DrugField | UsageField | 'GuiGe' | 'ChanDiMC' | 'PinYinMa'>
export type CommonUsageRow = OptionalFields<UsageField | 'CiShu'>

/** A route or a frequency: code and name. */
export type UsageCodeRow = OptionalFields<'YingWenMC' | 'ZhongWenMC' | 'PinYinMa' | 'CiShu'>

export type PrescriptionType = OptionalFields<'ChuFangLXID' | 'ChuFangLXMC'>
export type PrescriptionCategory = OptionalFields<'ChuFangLBID' | 'ChuFangLBMC'>

/** `Code` 100 accepts a drug. With any other code, `Type` 0 refuses it and 1 asks the doctor. */
export type PrescriptionCheckVerdict = OptionalFields<'Code' | 'Type' | 'Message' | 'ShenQingID'>

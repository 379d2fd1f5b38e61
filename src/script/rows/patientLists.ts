import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

type DateText = ServerDateText | null

/** Patient fields that the rows of most lists have. */
export interface ListedPatient {
  BingRenID?: ServiceValue
  BingRenXM?: ServiceValue
  XingBie?: ServiceValue
  NianLing?: ServiceValue
  ChuangHao?: ServiceValue
  BingAnHao?: ServiceValue
  KeShiID?: ServiceValue
  KeShiMC?: ServiceValue
  BingQuID?: ServiceValue
  /** The date part with "/" or "-". */
  RuYuanRQ?: ServiceValue
  RuYuanZD?: ServiceValue
  /** Care level: 0 特级 to 3 三级. */
  HuLiJB?: ServiceValue
  ShouShuQK?: ServiceValue
  WeiZhongQK?: ServiceValue
  YingErID?: ServiceValue
}

export interface DischargedPatient extends ListedPatient {
  ChuYuanRQ?: ServiceValue
  /** "是": paid as a single disease. */
  DanBingZhong?: ServiceValue
  /** "是": diabetes. */
  TangNiaoBing?: ServiceValue
  /** "有": a tumour. */
  ZhongLiu?: ServiceValue
  /** 1: the pathologist's report is still missing. */
  BingLiZD?: ServiceValue
}

export interface AntibioticUse extends ListedPatient {
  RuYuanSJ?: DateText
  KangShengSMC?: ServiceValue
  KangShengSSYSJ?: DateText
  /** The culture, and when it was sent. */
  PeiYangMC?: ServiceValue
  PeiYangSJSJ?: DateText
}

export interface VisitSearchRow extends ListedPatient {
  JiuZhenID: ServiceValue
  /** Number of the visit card. */
  JiuZhenKH: ServiceValue
  JiuZhenKS?: ServiceValue
  JiuZhenYS?: ServiceValue
  JiuZhenSJ?: ServiceValue
  ZhuZhenDuan?: ServiceValue
}

export interface ConsultationRow extends ListedPatient {
  /** 1: urgent. */
  JiZhenBZ?: ServiceValue
  /** 5: done. */
  HuiZhenZT?: ServiceValue
  /** 1: overdue. */
  ShiFouCS?: ServiceValue
  /** 1: the patient has left. */
  ChuYuanBZ?: ServiceValue
  ShenQingSJ?: DateText
  /** When it was completed. */
  HUIZHENWCSJ?: DateText
  ShenQingKSMC?: ServiceValue
  ShenQingYSXM?: ServiceValue
  /** Who was invited. */
  YaoQingKSMC?: ServiceValue
  YaoQingYSXM?: ServiceValue
  /** Hospital 0009 only: when and by whom it was done, and the time taken as a text. */
  HuiZhenSJ?: DateText
  HuiZhenYSXM?: ServiceValue
  ShiJian?: ServiceValue
}

export interface MdtRow {
  /** Number of the consultation. */
  JLXH: ServiceValue
  BRXM?: ServiceValue
  NianLing?: ServiceValue
  XingBie?: ServiceValue
  /** Purpose of the consultation. */
  HUIZHENMD?: ServiceValue
}

export interface MdtDetail extends Omit<MdtRow, 'JLXH'> {
  ZhuZhi?: ServiceValue
  LianXiDH?: ServiceValue
  JZKH?: ServiceValue
  ShenFenZH?: ServiceValue
  /** Summary of the history. */
  BingShiZY?: ServiceValue
  shenqingysxm?: ServiceValue
  HUIZHENYSXM?: ServiceValue
  SHENQINGSJ?: DateText
  /** The opinion, who recorded it, their signature as a PNG, and when. */
  HUIZHENYJ?: ServiceValue
  JILUR?: ServiceValue
  QMNRToBase64?: string | null
  ZHENLIAOSJ?: DateText
  /** 4: nothing is left to decide. */
  huizhenzt?: ServiceValue
}

export interface SharedPatient extends ListedPatient {
  RuYuanSJ?: DateText
  ChuYuanSJ?: DateText
  /** Who gave the authorisation, and when. */
  ShouQuanKSID?: ServiceValue
  ShouQuanKSMC?: ServiceValue
  ShouQuanYSXM?: ServiceValue
  ShouQuanSJ?: DateText
  /** Who was authorised. */
  BeiShouQKSMC?: ServiceValue
  BeiShouQYSXM?: ServiceValue
}

export interface OperationRow extends ListedPatient {
  RuYuanRQ?: DateText
  /** Code of the theatre, and the operation's position in the theatre's sequence. */
  ShouShuShi?: ServiceValue
  JieTaiHao?: ServiceValue
  ZhenDuan?: ServiceValue
  ShouShuMC?: ServiceValue
  ShouShuLB?: ServiceValue
  /** The time requested, and the time booked. */
  ShouShuYQSJ?: ServiceValue
  ShouShuYYSJ?: ServiceValue
  ZhuDaoYSXM?: ServiceValue
  MaZuiFF?: ServiceValue
  BeiZhu?: ServiceValue
}

/** An operation in the performance register. */
export interface PerformanceSurgeryRow extends ListedPatient {
  RuYuanRQ?: DateText
  /** Ward, bed, sex, name, age, days in hospital and record number. */
  BQ?: ServiceValue
  BED?: ServiceValue
  XB?: ServiceValue
  Name?: ServiceValue
  NL?: ServiceValue
  ZYTS?: ServiceValue
  BAH?: ServiceValue
  /** Clinical diagnosis. */
  LCZD?: ServiceValue
  ADMISS_DATE?: DateText
  /** Operating department, the operation, all operations, their time, surgeon and anaesthesia. */
  SSKS?: ServiceValue
  SSMC?: ServiceValue
  QSSMC?: ServiceValue
  SSYQSJ?: DateText
  ZDYS?: ServiceValue
  MZFF?: ServiceValue
  /** Grade in the national assessment. */
  GKDJ?: ServiceValue
  BeiZhu?: ServiceValue
}

export interface TheatreEntry {
  ShouShuSDM: ServiceValue
  ShouShuSMC: ServiceValue
}

/** Numbers of operations: all, done, not done. */
export interface SurgeryCountEntry {
  XiangMuMC?: ServiceValue
  ZongShu?: ServiceValue
  YiZuo?: ServiceValue
  WeiZuo?: ServiceValue
}

export interface SurgeryCounts extends SurgeryCountEntry {
  /** Numbers for each theatre. */
  MingXi?: SurgeryCountEntry[] | null
}

/** A patient expected to arrive or to leave. */
interface ExpectedPatient extends ListedPatient {
  RuYuanBQMC?: ServiceValue
  RuYuanKSMC?: ServiceValue
  LianXiDH?: ServiceValue
}

export interface LeavingPatient extends ExpectedPatient {
  ZhuYuanTS?: ServiceValue
  YiShengZu?: ServiceValue
  ChuYuanZD?: ServiceValue
}

export interface BookedPatient extends ExpectedPatient {
  RuYuanSJ?: ServiceValue
  ZhuZhiYS?: ServiceValue
  YuYueTS?: ServiceValue
  ZhuangTai?: ServiceValue
}

export interface LongStayPatient extends ListedPatient {
  ZhuYuanTS?: ServiceValue
  ZhuZhiYS?: ServiceValue
}

export interface HandoverRow extends ListedPatient {
  BingQuMC?: ServiceValue
  /** The day, and the time of day as a text. */
  JiaoJieRQ?: DateText
  JiaoJieSJ?: ServiceValue
  LaiYuan?: ServiceValue
  ZhenDuan?: ServiceValue
  BingQing?: ServiceValue
  /** Who hands over, and who takes over. */
  JiaoBanYSXM?: ServiceValue
  JieBanYSXM?: ServiceValue
}

export interface CriticalPatient {
  ZhuZhiYS?: ServiceValue
  BingQuMC?: ServiceValue
  ZhuYuanHao?: ServiceValue
  ChuangHao?: ServiceValue
  XingMing?: ServiceValue
  /** The sex. */
  XieBie?: ServiceValue
  RuYuanRQ?: ServiceValue
  TianShu?: ServiceValue
  /** How often the patient had to be rescued. */
  QiangJiuCS?: ServiceValue
}

import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

type Time = ServerDateText | null

/** Patient fields that the rows of most lists have. */
export interface ListedPatient {
  BingRenID?: Loose
  BingRenXM?: Loose
  XingBie?: Loose
  NianLing?: Loose
  ChuangHao?: Loose
  BingAnHao?: Loose
  KeShiID?: Loose
  KeShiMC?: Loose
  BingQuID?: Loose
  /** The date part with "/" or "-". */
  RuYuanRQ?: Loose
  RuYuanZD?: Loose
  /** Care level: 0 特级 to 3 三级. */
  HuLiJB?: Loose
  ShouShuQK?: Loose
  WeiZhongQK?: Loose
  YingErID?: Loose
}

export interface DischargedPatient extends ListedPatient {
  ChuYuanRQ?: Loose
  /** "是": paid as a single disease. */
  DanBingZhong?: Loose
  /** "是": diabetes. */
  TangNiaoBing?: Loose
  /** "有": a tumour. */
  ZhongLiu?: Loose
  /** 1: the pathologist's report is still missing. */
  BingLiZD?: Loose
}

export interface AntibioticUse extends ListedPatient {
  RuYuanSJ?: Time
  KangShengSMC?: Loose
  KangShengSSYSJ?: Time
  /** The culture, and when it was sent. */
  PeiYangMC?: Loose
  PeiYangSJSJ?: Time
}

export interface FoundVisit extends ListedPatient {
  JiuZhenID: Loose
  /** Number of the visit card. */
  JiuZhenKH: Loose
  JiuZhenKS?: Loose
  JiuZhenYS?: Loose
  JiuZhenSJ?: Loose
  ZhuZhenDuan?: Loose
}

export interface Consultation extends ListedPatient {
  /** 1: urgent. */
  JiZhenBZ?: Loose
  /** 5: done. */
  HuiZhenZT?: Loose
  /** 1: overdue. */
  ShiFouCS?: Loose
  /** 1: the patient has left. */
  ChuYuanBZ?: Loose
  ShenQingSJ?: Time
  /** When it was completed. */
  HUIZHENWCSJ?: Time
  ShenQingKSMC?: Loose
  ShenQingYSXM?: Loose
  /** Who was invited. */
  YaoQingKSMC?: Loose
  YaoQingYSXM?: Loose
  /** Hospital 0009 only: when and by whom it was done, and the time taken as a text. */
  HuiZhenSJ?: Time
  HuiZhenYSXM?: Loose
  ShiJian?: Loose
}

export interface MdtRow {
  /** Number of the consultation. */
  JLXH: Loose
  BRXM?: Loose
  NianLing?: Loose
  XingBie?: Loose
  /** Purpose of the consultation. */
  HUIZHENMD?: Loose
}

export interface MdtDetail extends Omit<MdtRow, 'JLXH'> {
  ZhuZhi?: Loose
  LianXiDH?: Loose
  JZKH?: Loose
  ShenFenZH?: Loose
  /** Summary of the history. */
  BingShiZY?: Loose
  shenqingysxm?: Loose
  HUIZHENYSXM?: Loose
  SHENQINGSJ?: Time
  /** The opinion, who recorded it, their signature as a PNG, and when. */
  HUIZHENYJ?: Loose
  JILUR?: Loose
  QMNRToBase64?: string | null
  ZHENLIAOSJ?: Time
  /** 4: nothing is left to decide. */
  huizhenzt?: Loose
}

export interface AuthorisedPatient extends ListedPatient {
  RuYuanSJ?: Time
  ChuYuanSJ?: Time
  /** Who gave the authorisation, and when. */
  ShouQuanKSID?: Loose
  ShouQuanKSMC?: Loose
  ShouQuanYSXM?: Loose
  ShouQuanSJ?: Time
  /** Who was authorised. */
  BeiShouQKSMC?: Loose
  BeiShouQYSXM?: Loose
}

export interface OperationRow extends ListedPatient {
  RuYuanRQ?: Time
  /** Code of the theatre, and the operation's position in the theatre's sequence. */
  ShouShuShi?: Loose
  JieTaiHao?: Loose
  ZhenDuan?: Loose
  ShouShuMC?: Loose
  ShouShuLB?: Loose
  /** The time requested, and the time booked. */
  ShouShuYQSJ?: Loose
  ShouShuYYSJ?: Loose
  ZhuDaoYSXM?: Loose
  MaZuiFF?: Loose
  BeiZhu?: Loose
}

/** An operation in the performance register. */
export interface PerformanceSurgeryRow extends ListedPatient {
  RuYuanRQ?: Time
  /** Ward, bed, sex, name, age, days in hospital and record number. */
  BQ?: Loose
  BED?: Loose
  XB?: Loose
  Name?: Loose
  NL?: Loose
  ZYTS?: Loose
  BAH?: Loose
  /** Clinical diagnosis. */
  LCZD?: Loose
  ADMISS_DATE?: Time
  /** Operating department, the operation, all operations, their time, surgeon and anaesthesia. */
  SSKS?: Loose
  SSMC?: Loose
  QSSMC?: Loose
  SSYQSJ?: Time
  ZDYS?: Loose
  MZFF?: Loose
  /** Grade in the national assessment. */
  GKDJ?: Loose
  BeiZhu?: Loose
}

export interface TheatreEntry {
  ShouShuSDM: Loose
  ShouShuSMC: Loose
}

/** Numbers of operations: all, done, not done. */
export interface SurgeryCountEntry {
  XiangMuMC?: Loose
  ZongShu?: Loose
  YiZuo?: Loose
  WeiZuo?: Loose
}

export interface SurgeryCounts extends SurgeryCountEntry {
  /** Numbers for each theatre. */
  MingXi?: SurgeryCountEntry[] | null
}

/** A patient expected to arrive or to leave. */
interface ExpectedPatient extends ListedPatient {
  RuYuanBQMC?: Loose
  RuYuanKSMC?: Loose
  LianXiDH?: Loose
}

export interface LeavingPatient extends ExpectedPatient {
  ZhuYuanTS?: Loose
  YiShengZu?: Loose
  ChuYuanZD?: Loose
}

export interface BookedPatient extends ExpectedPatient {
  RuYuanSJ?: Loose
  ZhuZhiYS?: Loose
  YuYueTS?: Loose
  ZhuangTai?: Loose
}

export interface LongStay extends ListedPatient {
  ZhuYuanTS?: Loose
  ZhuZhiYS?: Loose
}

export interface Handover extends ListedPatient {
  BingQuMC?: Loose
  /** The day, and the time of day as a text. */
  JiaoJieRQ?: Time
  JiaoJieSJ?: Loose
  LaiYuan?: Loose
  ZhenDuan?: Loose
  BingQing?: Loose
  /** Who hands over, and who takes over. */
  JiaoBanYSXM?: Loose
  JieBanYSXM?: Loose
}

export interface CriticalPatient {
  ZhuZhiYS?: Loose
  BingQuMC?: Loose
  ZhuYuanHao?: Loose
  ChuangHao?: Loose
  XingMing?: Loose
  /** The sex. */
  XieBie?: Loose
  RuYuanRQ?: Loose
  TianShu?: Loose
  /** How often the patient had to be rescued. */
  QiangJiuCS?: Loose
}

import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

/** What the hospital knows of the signed-in member of staff. */
export interface DoctorProfileRecord {
  XingMing: string
  XingBie: string
  /** Post. */
  ZhiWu: string | null
  /** Professional title. */
  ZhiCheng: string | null
  ShouJiHao: ServiceValue
  /** Staff number. */
  GongHao: ServiceValue
  /** "医生" marks a doctor. */
  ZhiGongLB: string
  JingYanZhi: ServiceValue
  /** How patients rate the doctor, 0 to 5. */
  JiuZhenPJ: ServiceValue
  /** Introduction and specialities. */
  YiShengJJ: string | null
  YiShengSC: string | null
  /** Address of the picture. */
  TouXiang: string | null
  /** Text of the QR business card. */
  ErWeiMMP: ServiceValue
  /** Services for patients, on when 1. */
  ZaiXianWZ: ServiceValue
  TuWenZX: ServiceValue
  FuZhenPY: ServiceValue
  JiaHaoSQ: ServiceValue
  /** Reminders of new messages: on, with sound and vibration, quiet from one time of day to another. */
  JieShouXXTZ: ServiceValue
  ShengYinZD: ServiceValue
  MianDaRao: ServiceValue
  /** "8:05" */
  KaiShiSJ: ServiceValue
  JieShuSJ: ServiceValue
}

/** A doctor's work in a period: patients, income, operations, average fees. */
export interface WorkloadRow {
  MenZhenRS: ServiceValue
  ZhuYuanRS: ServiceValue
  MenZhenSR: ServiceValue
  ZhuYuanSR: ServiceValue
  ShouShuLS: ServiceValue
  /** Average fee. Null: calculated from income and patients. */
  MenZhenJCSR: ServiceValue
  ZhuYuanJCSR: ServiceValue
}

/** A suggestion of the user, or the reply to one. */
export interface FeedbackRow {
  YiJianXH: ServiceValue
  JianYiNR: ServiceValue
  JianYiSJ: ServerDateText | null
  /** Null: the row is a suggestion. */
  HuiFuNR: ServiceValue
  HuiFuSJ: ServerDateText | null
  /** The author's picture. */
  TouXiang: string | null
}

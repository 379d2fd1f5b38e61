import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

/** What the hospital knows of the signed-in member of staff. */
export interface DoctorProfileRecord {
  XingMing: string
  XingBie: string
  /** Post. */
  ZhiWu: string | null
  /** Professional title. */
  ZhiCheng: string | null
  ShouJiHao: Loose
  /** Staff number. */
  GongHao: Loose
  /** "医生" marks a doctor. */
  ZhiGongLB: string
  JingYanZhi: Loose
  /** How patients rate the doctor, 0 to 5. */
  JiuZhenPJ: Loose
  /** Introduction and specialities. */
  YiShengJJ: string | null
  YiShengSC: string | null
  /** Address of the picture. */
  TouXiang: string | null
  /** Text of the QR business card. */
  ErWeiMMP: Loose
  /** Services for patients, on when 1. */
  ZaiXianWZ: Loose
  TuWenZX: Loose
  FuZhenPY: Loose
  JiaHaoSQ: Loose
  /** Reminders of new messages: on, with sound and vibration, quiet from one time of day to another. */
  JieShouXXTZ: Loose
  ShengYinZD: Loose
  MianDaRao: Loose
  /** "8:05" */
  KaiShiSJ: Loose
  JieShuSJ: Loose
}

/** A doctor's work in a period: patients, income, operations, average fees. */
export interface WorkloadRow {
  MenZhenRS: Loose
  ZhuYuanRS: Loose
  MenZhenSR: Loose
  ZhuYuanSR: Loose
  ShouShuLS: Loose
  /** Average fee. Null: calculated from income and patients. */
  MenZhenJCSR: Loose
  ZhuYuanJCSR: Loose
}

/** A suggestion of the user, or the reply to one. */
export interface FeedbackRow {
  YiJianXH: Loose
  JianYiNR: Loose
  JianYiSJ: ServerDateText | null
  /** Null: the row is a suggestion. */
  HuiFuNR: Loose
  HuiFuSJ: ServerDateText | null
  /** The author's picture. */
  TouXiang: string | null
}

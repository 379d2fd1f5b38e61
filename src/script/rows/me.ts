import type { ServerDateText } from './envelope'

type Flag = number | string

/** What the hospital knows of the signed-in member of staff. */
export interface DoctorProfileRecord {
  XingMing: string
  XingBie: string
  /** Post. */
  ZhiWu: string | null
  /** Professional title. */
  ZhiCheng: string | null
  ShouJiHao: string
  /** Staff number. */
  GongHao: string
  /** "医生" marks a doctor. */
  ZhiGongLB: string
  JingYanZhi: number | string | null
  /** How patients rate the doctor, 0 to 5. */
  JiuZhenPJ: number | string | null
  /** Introduction and specialities. */
  YiShengJJ: string | null
  YiShengSC: string | null
  /** Address of the picture. */
  TouXiang: string | null
  /** Text of the QR business card. */
  ErWeiMMP: string
  /** Services for patients, on when 1. */
  ZaiXianWZ: Flag
  TuWenZX: Flag
  FuZhenPY: Flag
  JiaHaoSQ: Flag
  /** Reminders of new messages: on, with sound and vibration, quiet from one time of day to another. */
  JieShouXXTZ: Flag
  ShengYinZD: Flag
  MianDaRao: Flag
  /** "8:05" */
  KaiShiSJ: string
  JieShuSJ: string
}

/** A doctor's work in a period: patients, income, operations, average fees. */
export interface WorkloadRow {
  MenZhenRS: number | string
  ZhuYuanRS: number | string
  MenZhenSR: number | string
  ZhuYuanSR: number | string
  ShouShuLS: number | string | null
  /** Null: to be worked out from income and patients. */
  MenZhenJCSR: number | string | null
  ZhuYuanJCSR: number | string | null
}

/** A suggestion of the user, or the reply to one. */
export interface FeedbackRow {
  YiJianXH: string
  JianYiNR: string
  JianYiSJ: ServerDateText
  /** Null: the row is a suggestion. */
  HuiFuNR: string | null
  HuiFuSJ: ServerDateText | null
  /** The author's picture. */
  TouXiang: string | null
}

import type { Loose } from '../loose'

export interface VitalSignPoint {
  /** When: seconds that read as the clock time in UTC, or a text, by the list. */
  XShuZhi: Loose
  ShuZhi: Loose
  /** Of a temperature 1 mouth, 2 armpit, 3 rectum, 4 ear; on a diabetes sheet the time of day. */
  CaiJiFS?: Loose
  /** Of a pulse: anything but 0 is atrial fibrillation. */
  XinLvBZ?: Loose
}

type Readings = VitalSignPoint[] | null

/** The readings of one period. */
export interface VitalSignSet {
  /** Temperature and pulse, by seconds. */
  TiWenList?: Readings
  MaiBoList?: Readings
  /** Breathing, glucose and blood pressure ("120,80"), by text; the older request gets "120/80" by seconds. */
  HuXiList?: Readings
  XueTangList?: Readings
  XueYaList?: Readings
  /** Intake and output, by seconds. */
  ZongRuLiangList?: Readings
  ZongChuLiangList?: Readings
  /** Glucose and ketone of the diabetes sheet by time of day. */
  TangNiaoZXTList?: Readings
  TangNiaoZTTList?: Readings
  /** The same by date. */
  TangNiaoLXTList?: Readings
  TangNiaoLTTList?: Readings
}

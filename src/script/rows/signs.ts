import type { ServiceValue } from '../serviceValue'

export interface VitalSignPoint {
  /** The time: a text, or seconds that give the local clock time when read as UTC. */
  XShuZhi: ServiceValue
  ShuZhi: ServiceValue
  /** Of a temperature 1 mouth, 2 armpit, 3 rectum, 4 ear; on a diabetes sheet the time of day. */
  CaiJiFS?: ServiceValue
  /** Of a pulse: anything but 0 is atrial fibrillation. */
  XinLvBZ?: ServiceValue
}

type Readings = VitalSignPoint[] | null

/** The readings of one period. */
export interface VitalSignSet {
  /** Temperature and pulse; the times are seconds. */
  TiWenList?: Readings
  MaiBoList?: Readings
  /** Breathing, glucose, blood pressure; the times are texts. */
  HuXiList?: Readings
  XueTangList?: Readings
  /** "120,80". Older requests get "120/80", and seconds as times. */
  XueYaList?: Readings
  /** Intake and output; the times are seconds. */
  ZongRuLiangList?: Readings
  ZongChuLiangList?: Readings
  /** Glucose and ketone of the diabetes sheet by time of day. */
  TangNiaoZXTList?: Readings
  TangNiaoZTTList?: Readings
  /** Glucose and ketone by date. */
  TangNiaoLXTList?: Readings
  TangNiaoLTTList?: Readings
}

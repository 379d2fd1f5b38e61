import type { Loose } from '../loose'

/** The signed-in person in the older user centre. */
export interface UserRecord {
  ShouJiHao: Loose
  /** Address of the picture. */
  TouXiang: string | null
  /** Total points. */
  JiFen: Loose
  NiCheng: Loose
  XingBie: string
  NianLing: Loose
}

/** Points earned or spent at one time. */
export interface PointsEntry {
  JiFenSJ: string | null
  /** "+5" or "-5". */
  BenCiJF: Loose
  JiFenSM: string
}

/** A rule of the hospital and the file that holds it. */
export interface HospitalRule {
  规章名称: string
  规章附件地址: string
}

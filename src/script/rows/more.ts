import type { ServiceValue } from '../serviceValue'

/** The signed-in person in the older user centre. */
export interface UserRecord {
  ShouJiHao: ServiceValue
  /** Address of the picture. */
  TouXiang: string | null
  /** Total points. */
  JiFen: ServiceValue
  NiCheng: ServiceValue
  XingBie: string
  NianLing: ServiceValue
}

/** Points earned or spent at one time. */
export interface PointsEntry {
  JiFenSJ: string | null
  /** "+5" or "-5". */
  BenCiJF: ServiceValue
  JiFenSM: string
}

/** A rule of the hospital and the file that holds it. */
export interface HospitalRule {
  规章名称: string
  规章附件地址: string
}

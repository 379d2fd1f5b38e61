/** The signed-in person in the older user centre. */
export interface UserRecord {
  ShouJiHao: string
  /** Address of the picture. */
  TouXiang: string | null
  /** Points in all. */
  JiFen: number | string
  NiCheng: string
  XingBie: string
  NianLing: number | string
}

/** Points earned or spent at one time. */
export interface PointsEntry {
  JiFenSJ: string
  /** With its sign. */
  BenCiJF: number | string
  JiFenSM: string
}

/** A rule of the hospital and the file that holds it. */
export interface HospitalRule {
  规章名称: string
  规章附件地址: string
}

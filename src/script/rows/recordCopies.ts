import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

/** The record of one stay that a patient wants copied. */
export interface RequestedRecord {
  BingAnHao: ServiceValue
  ChuYuanZD: string | null
  RuYuanSJ: ServerDateText | null
  ChuYuanSJ: ServerDateText | null
  KeShi: string | null
  ZhuZhiYS: string | null
  /** Number of copies. */
  FuYinFS: ServiceValue
  FuYinNR: string | null
  /** The applicant's remark. */
  ZiDingYNR: ServiceValue
  /** 0 not reviewed, 1 passed, 2 failed. */
  ShenHeZT: ServiceValue
  /** Why the review failed. */
  ShenHeSBYY: string | null
}

/** An application for copies, sent back whole with the review. Amounts are yuan. */
export interface CopyApplication {
  BingRenXM: string | null
  ShenFenZH: ServiceValue
  ShenQingSJ: ServerDateText | null
  /** Paths of the photos: the identity card's front, its back, and the patient holding it. */
  ShenFenZZMZP: string | null
  ShenFenZFMZP: string | null
  ShouChiSFZZP: string | null
  ZhuYuanBLDYMX: RequestedRecord[] | null
  /** 2 under review, 4 approved, -1 not approved. */
  ShenQingZT: ServiceValue
  /** Deposit, total and refund. */
  YaJin: ServiceValue
  ShiJiJE: ServiceValue
  TuiKuanJE: ServiceValue
  /** 1 by courier, 2 picked up. */
  HuoQuFS: ServiceValue
  KuaiDiGS: string | null
  YunDanHao: ServiceValue
  ShouJianRen: string | null
  ShouJianRSJ: ServiceValue
  ShouJianRDZ: string | null
  ShouJianRYB: ServiceValue
  ShenHeRID: ServiceValue
  ShenHeRXM: string | null
}

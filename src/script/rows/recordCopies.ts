import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

/** The record of one stay that a patient wants copied. */
export interface RequestedRecord {
  BingAnHao: Loose
  ChuYuanZD: string | null
  RuYuanSJ: ServerDateText | null
  ChuYuanSJ: ServerDateText | null
  KeShi: string | null
  ZhuZhiYS: string | null
  /** Number of copies. */
  FuYinFS: Loose
  FuYinNR: string | null
  /** The applicant's remark. */
  ZiDingYNR: Loose
  /** 0 not reviewed, 1 passed, 2 failed. */
  ShenHeZT: Loose
  /** Why the review failed. */
  ShenHeSBYY: string | null
}

/** An application for copies, sent back whole with the review. Amounts are yuan. */
export interface CopyApplication {
  BingRenXM: string | null
  ShenFenZH: Loose
  ShenQingSJ: ServerDateText | null
  /** Paths of the photos: the identity card's front, its back, and the patient holding it. */
  ShenFenZZMZP: string | null
  ShenFenZFMZP: string | null
  ShouChiSFZZP: string | null
  ZhuYuanBLDYMX: RequestedRecord[] | null
  /** 2 under review, 4 approved, -1 not approved. */
  ShenQingZT: Loose
  /** Deposit, total and refund. */
  YaJin: Loose
  ShiJiJE: Loose
  TuiKuanJE: Loose
  /** 1 by courier, 2 picked up. */
  HuoQuFS: Loose
  KuaiDiGS: string | null
  YunDanHao: Loose
  ShouJianRen: string | null
  ShouJianRSJ: Loose
  ShouJianRDZ: string | null
  ShouJianRYB: Loose
  ShenHeRID: Loose
  ShenHeRXM: string | null
}

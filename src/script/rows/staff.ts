import type { Loose } from '../loose'

/** One person of the staff directory. */
export interface ContactRecord {
  /** The person's id in chats. */
  ID: string
  /** '' for somebody who has never used the app. */
  YongHuID: Loose
  ZhiGongID: Loose
  ZhiGongGH: Loose
  XingMing: string
  XingBie: '男' | '女'
  /** Upper-case pinyin initials. */
  PinYinMa: Loose
  KeShiMC: string
  DangNeiZW: string
  GeRenDH: Loose
  GongZuoDH: Loose
  /** Address of a picture. */
  ZhiGongTX: string
}

/** A department whose patients the user may see. */
export interface DepartmentRow {
  KeShiID: string
  KeShiMC: string
  /** Number of the campus, from 1. */
  YuanQuID: Loose
}

export interface DirectoryCampus {
  JiGouDM: Loose
  YiYuanMC: Loose
}

export interface DirectoryDepartment {
  KeShiID: Loose
  KeShiMC: Loose
  /** How many people work there. */
  RenShu: Loose
}

import type { ServiceValue } from '../serviceValue'

/** One person of the staff directory. */
export interface ContactRecord {
  /** The person's id in chats. */
  ID: string
  /** '' for somebody who has never used the app. */
  YongHuID: ServiceValue
  ZhiGongID: ServiceValue
  ZhiGongGH: ServiceValue
  XingMing: string
  XingBie: '男' | '女'
  /** Upper-case pinyin initials. */
  PinYinMa: ServiceValue
  KeShiMC: string
  DangNeiZW: string
  GeRenDH: ServiceValue
  GongZuoDH: ServiceValue
  /** Address of a picture. */
  ZhiGongTX: string
}

/** A department whose patients the user may see. */
export interface DepartmentRow {
  KeShiID: string
  KeShiMC: string
  /** Number of the campus, from 1. */
  YuanQuID: ServiceValue
}

export interface DirectoryCampus {
  JiGouDM: ServiceValue
  YiYuanMC: ServiceValue
}

export interface DirectoryDepartment {
  KeShiID: ServiceValue
  KeShiMC: ServiceValue
  /** How many people work there. */
  RenShu: ServiceValue
}

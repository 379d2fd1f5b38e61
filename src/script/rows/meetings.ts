import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

export interface MeetingRoom {
  ID: Loose
  MingCheng: string
}

export interface MeetingRow {
  ID: Loose
  ZhuTi: Loose
  /** 1: all day. */
  QuanTian: Loose
  /** Hours "00" to "24". */
  KaiShiSJ: Loose
  JieShuSJ: Loose
  /** Id of the user who booked the room. */
  ChuangJianRID: Loose
}

/** What the booking form sends: the day as "yyyy-MM-dd", times as "HH:mm". */
export interface Booking {
  ZhuTi: string
  QuanTian: '0' | '1'
  HuiYiRQ: string
  KaiShiSJ: string
  JieShuSJ: string
  HuiYiNR: string
  CanHuiRY: string
}

export interface MeetingDetail extends Record<Exclude<keyof Booking, 'HuiYiRQ'>, Loose> {
  HuiYiSID: Loose
  HuiYiSMC: string | null
  HuiYiRQ: ServerDateText | null
}

/** Only "预约成功", "编辑成功" and "删除成功" mean success. */
export interface MeetingResult {
  ResultMessage?: string
}

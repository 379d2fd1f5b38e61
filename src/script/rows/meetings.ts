import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

export interface MeetingRoom {
  ID: ServiceValue
  MingCheng: string
}

export interface MeetingRow {
  ID: ServiceValue
  ZhuTi: ServiceValue
  /** 1: all day. */
  QuanTian: ServiceValue
  /** Hours "00" to "24". */
  KaiShiSJ: ServiceValue
  JieShuSJ: ServiceValue
  /** Id of the user who booked the room. */
  ChuangJianRID: ServiceValue
}

/** What the booking form sends: the day as "yyyy-MM-dd", times as "HH:mm". */
export interface MeetingBooking {
  ZhuTi: string
  QuanTian: '0' | '1'
  HuiYiRQ: string
  KaiShiSJ: string
  JieShuSJ: string
  HuiYiNR: string
  CanHuiRY: string
}

export interface MeetingDetail extends Record<Exclude<keyof MeetingBooking, 'HuiYiRQ'>, ServiceValue> {
  HuiYiSID: ServiceValue
  HuiYiSMC: string | null
  HuiYiRQ: ServerDateText | null
}

/** Only "预约成功", "编辑成功" and "删除成功" mean success. */
export interface MeetingResult {
  ResultMessage?: string
}

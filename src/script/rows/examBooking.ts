import type { Loose } from '../loose'

export interface ExamCategoryRow {
  JIANCHAXMLX: Loose
  JIANCHAXMLXMC: Loose
}

export interface ExamPartRow {
  JIANCHAXMLX: Loose
  JIANCHAXMBWDM: Loose
  JIANCHAXMBWMC: Loose
  /** Queue of the part. One booking only holds parts of the same queue. */
  JIANCHAXMBWDL: Loose
}

export interface ExamItemRow {
  JIANCHAXMLX: Loose
  JIANCHABWDM: Loose
  JIANCHAXMDM: Loose
  JIANCHAXMMC: Loose
  /** Code of its group of directions; empty without one. */
  JIANCHAXMFX: Loose
  /** 1: sub-parts have to be chosen. */
  JIANCHAXMDBW: Loose
  /** The sub-parts, joined by "^". */
  JIANCHAXMDBWMC: Loose
  /** Instructions for the patient. */
  JIANCHAXMBZ: Loose
}

export interface ExamDirectionRow {
  /** Code of the direction's group. */
  JIANCHAXMFXFDM: Loose
  JIANCHAXMFXDM: Loose
  JIANCHAXMFXMC: Loose
}

export interface ExamTemplateRow {
  MOBANDM: Loose
  MOBANMC: Loose
}

export interface TemplateItemRow {
  /** 1: the first level of the template. */
  CengJi: Loose
  JIANCHAJYDM: Loose
  JIANCHAJYMC: Loose
  MOBANDM: Loose
  /** 1: there are no items below this one. */
  MOJIEPB: Loose
  /** Instructions for the patient. */
  BEIZHU: Loose
  ZHIXINGKS: Loose
}

/** One exam of a booking. */
export interface ExamItemInfo {
  JIANCHAXMBH: string
  JIANCHAXMMC: string
  /** Code of the category or template. */
  JIANCHAFLBM: string
  /** Name of the body part. */
  JIANCHASTBW: string
  JIANCHAFXDM: string
  /** Code of the body part. */
  JIANCHAZYDM: string
  JIANCHATS: string
}

/** A free time slot of a device. */
export interface DeviceSlotRow {
  YUYUERQ: Loose
  YUYUEKSSJ: Loose
  YUYUEJSSJ: Loose
  JIANCHASBDM: Loose
  JIANCHASBMC: Loose
  JIANCHASBDD: Loose
  /** How long the exams take. */
  XIANGMUHS: Loose
}

/** What the hospital answers when it has booked. */
export interface DeviceBookingReceipt {
  YUYUESQDBH?: Loose
  YUYUEH?: Loose
  JIANCHAH?: Loose
  YUYUERQ?: Loose
}

export interface ExamBookingRecord {
  JIANCHAID: Loose
  YUYUESQDBH: Loose
  JIANCHAHAO: Loose
  /** "已预约", "已报告" or "已取消". */
  YUYUEQRLX: Loose
  BINGRENXM: Loose
  SHENFENZH: Loose
  BINGRENLXDH: Loose
  SHENQINGYSXM: Loose
  SHENQINGYYMC: Loose
  JIANCHAYYMC: Loose
  JIANCHAXMLX: Loose
  JIANCHAXMMC: Loose
  JIANCHASTBW: Loose
  JIANCHASBMC: Loose
  YUYUERQ: Loose
  YUYUESJ: Loose
  /** In lists: the hospital of the exam, and 1 when its report can be read. */
  HOSPITALID?: Loose
  TIAOZHUANLX?: Loose
}

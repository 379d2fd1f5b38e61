import type { ServiceValue } from '../serviceValue'

export interface ExamCategoryRow {
  JIANCHAXMLX: ServiceValue
  JIANCHAXMLXMC: ServiceValue
}

export interface ExamPartRow {
  JIANCHAXMLX: ServiceValue
  JIANCHAXMBWDM: ServiceValue
  JIANCHAXMBWMC: ServiceValue
  /** Queue of the part. One booking only holds parts of the same queue. */
  JIANCHAXMBWDL: ServiceValue
}

export interface ExamItemRow {
  JIANCHAXMLX: ServiceValue
  JIANCHABWDM: ServiceValue
  JIANCHAXMDM: ServiceValue
  JIANCHAXMMC: ServiceValue
  /** Code of its group of directions; empty without one. */
  JIANCHAXMFX: ServiceValue
  /** 1: sub-parts have to be chosen. */
  JIANCHAXMDBW: ServiceValue
  /** The sub-parts, joined by "^". */
  JIANCHAXMDBWMC: ServiceValue
  /** Instructions for the patient. */
  JIANCHAXMBZ: ServiceValue
}

export interface ExamDirectionRow {
  /** Code of the direction's group. */
  JIANCHAXMFXFDM: ServiceValue
  JIANCHAXMFXDM: ServiceValue
  JIANCHAXMFXMC: ServiceValue
}

export interface ExamTemplateRow {
  MOBANDM: ServiceValue
  MOBANMC: ServiceValue
}

export interface TemplateItemRow {
  /** 1: the first level of the template. */
  CengJi: ServiceValue
  JIANCHAJYDM: ServiceValue
  JIANCHAJYMC: ServiceValue
  MOBANDM: ServiceValue
  /** 1: there are no items below this one. */
  MOJIEPB: ServiceValue
  /** Instructions for the patient. */
  BEIZHU: ServiceValue
  ZHIXINGKS: ServiceValue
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
  YUYUERQ: ServiceValue
  YUYUEKSSJ: ServiceValue
  YUYUEJSSJ: ServiceValue
  JIANCHASBDM: ServiceValue
  JIANCHASBMC: ServiceValue
  JIANCHASBDD: ServiceValue
  /** How long the exams take. */
  XIANGMUHS: ServiceValue
}

/** What the hospital answers when it has booked. */
export interface DeviceBookingReceipt {
  YUYUESQDBH?: ServiceValue
  YUYUEH?: ServiceValue
  JIANCHAH?: ServiceValue
  YUYUERQ?: ServiceValue
}

export interface ExamBookingRecord {
  JIANCHAID: ServiceValue
  YUYUESQDBH: ServiceValue
  JIANCHAHAO: ServiceValue
  /** "已预约", "已报告" or "已取消". */
  YUYUEQRLX: ServiceValue
  BINGRENXM: ServiceValue
  SHENFENZH: ServiceValue
  BINGRENLXDH: ServiceValue
  SHENQINGYSXM: ServiceValue
  SHENQINGYYMC: ServiceValue
  JIANCHAYYMC: ServiceValue
  JIANCHAXMLX: ServiceValue
  JIANCHAXMMC: ServiceValue
  JIANCHASTBW: ServiceValue
  JIANCHASBMC: ServiceValue
  YUYUERQ: ServiceValue
  YUYUESJ: ServiceValue
  /** In lists: the hospital of the exam, and 1 when its report can be read. */
  HOSPITALID?: ServiceValue
  TIAOZHUANLX?: ServiceValue
}

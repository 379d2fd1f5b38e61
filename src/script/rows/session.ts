import type { ServiceValue } from '../serviceValue'

interface ListedInstitution {
  YiYuanID: ServiceValue
  YiYuanMC: string
}

/** What the request for an SMS code answers. */
export interface SmsCodeAnswer {
  HospitalID: ServiceValue
  /** Empty for the staff of a hospital. */
  SheQuID: ServiceValue
  /** For a community user the name of the clinic. */
  YiYuanMC: string
  /** Where the person works, if in several places. */
  Hospitals?: ListedInstitution[] | null
  /** For a community user the partner hospitals, for a hospital user the communities. */
  YiYuanList: ListedInstitution[] | null
}

/** What a sign-in answers; each member is kept in storage under its own name. */
export interface SessionProfile {
  YongHuID: string
  /** Staff number. */
  ZhiGongID: string
  /** Mobile number. */
  ShouJiHao: string
  YiYuanMC: string
  DengLuSJ: string
  JiGuangToken: string
  Token: string
  Token2: string
  HospitalID: string
  JiGuangYYID: string
  YongHuXM: string
  YongHuTX: string
  AppBanBH: string
  /** Identity-card number. */
  ShenFenZH: string
  ZhiCheng: string
  ZhiWu: string
  ZhiWuLB: string
  ZhiGongLB: string
  AppDownLoad: string
  AppMC: string
  HaoYouTJ: string
  RongYunToken: string
  /** The hospital's parameter set as JSON text. */
  YiYuanDZCS: string
  YongHuZSID: string
  YongHuZS: string
  /** "1": this user also signs in with a second-level password. */
  ErJiDLBZ: ServiceValue
  /** The user's campus. */
  YuanQuID: string | number
  ShiFouCKQB: ServiceValue
}

/** Settings of this device and what the SMS code request answers. */
export interface ClientSettings {
  CS_DevelopMode: string
  CS_ServicerURL: string
  CS_ServicerTestURL: string
  CS_ServicerTestURL_NAME: string
  CS_LoginType: number
  /** Hospital code of four characters, '' while nobody is signed in. */
  CS_HospitalID: string
  /** Community id; the account belongs to a community clinic when it is not empty. */
  CS_SheQuID: string
  CS_YDZJ_SHOW: string
  CS_YDZJ_QIANMING: string
  /** The user's mobile number. */
  OpenID: string
  SheQuID: string
  SheQuMC: string
  YiYuanListJSON: Record<keyof ListedInstitution, ServiceValue>[] | null
  /** "1": the user may run the online clinic. */
  YDZJ_QX: ServiceValue
  /** Addresses of cached pictures, and their local paths in the same order, divided by commas. */
  PicServerPath: string
  PicClientPath: string
}

import type { ServiceValue } from '../serviceValue'

/** The fields of a person that the registry and a doctor's own list have in common. */
export interface RegistryPatient {
  HuanZheID: ServiceValue
  XingMing: ServiceValue
  XingBie: ServiceValue
  /** As entered: with or without "岁". */
  NianLing: ServiceValue
  ShouJiHao: ServiceValue
  ShenFenZH: ServiceValue
  JiuZhenKH: ServiceValue
  JiaTingDZ?: ServiceValue
  LianXiRen?: ServiceValue
  GuanXi?: ServiceValue
  /** Ids of disease tags: "3||0". */
  BiaoQian?: ServiceValue
  /** 1: followed. */
  GuanZhu?: ServiceValue
  /** Letter under which lists show the name. */
  PinYinMa?: ServiceValue
}

export interface AlliancePatientRecord extends RegistryPatient {
  LianXiRDH: ServiceValue
}

/** What a hospital knows of an identity number. */
export interface KnownPerson extends Omit<AlliancePatientRecord, 'HuanZheID' | 'XingMing' | 'ShenFenZH'> {
  /** "0": not in the registry yet. */
  ShiFouCF: ServiceValue
  BingRenXM: ServiceValue
}

/** What the recognition service reads on an identity card. */
export interface RecognisedCard {
  type: string
  name?: ServiceValue
  sex?: ServiceValue
  id_number?: ServiceValue
  address?: ServiceValue
}

export interface LibraryDiagnosis {
  ZhenDuanMC: string
  PinYinMa: ServiceValue
}

/** A booking in a patient's history. */
export interface BookingHistoryRow {
  ID: ServiceValue
  /** "挂号", "检查" or "住院". */
  LiShiJLLX: ServiceValue
  XiangMuMC: ServiceValue
  ZhuangTai: ServiceValue
  ShiJian: ServiceValue
  YuYueYY: ServiceValue
  YiYuanID: ServiceValue
  /** "1": the partner hospital shows its own report or record. */
  TiaoZhuanLX: ServiceValue
}

export interface RegistryStay {
  ZhuYuanID: ServiceValue
  /** Begins with "yyyy-MM-dd". */
  ZhuYuanSJ: ServiceValue
  ZhuYuanKS: ServiceValue
  ZhuYuanYY: ServiceValue
  BingQuMC: ServiceValue
  ChuangHao: ServiceValue
}

import type { Loose } from '../loose'

/** The fields of a person that the registry and a doctor's own list have in common. */
export interface RegistryPatient {
  HuanZheID: Loose
  XingMing: Loose
  XingBie: Loose
  /** As entered: with or without "岁". */
  NianLing: Loose
  ShouJiHao: Loose
  ShenFenZH: Loose
  JiuZhenKH: Loose
  JiaTingDZ?: Loose
  LianXiRen?: Loose
  GuanXi?: Loose
  /** Ids of disease tags: "3||0". */
  BiaoQian?: Loose
  /** 1: followed. */
  GuanZhu?: Loose
  /** Letter under which lists show the name. */
  PinYinMa?: Loose
}

export interface AlliancePatientRecord extends RegistryPatient {
  LianXiRDH: Loose
}

/** What a hospital knows of an identity number. */
export interface KnownPerson extends Omit<AlliancePatientRecord, 'HuanZheID' | 'XingMing' | 'ShenFenZH'> {
  /** "0": not in the registry yet. */
  ShiFouCF: Loose
  BingRenXM: Loose
}

/** What the recognition service reads on an identity card. */
export interface RecognisedCard {
  type: string
  name?: Loose
  sex?: Loose
  id_number?: Loose
  address?: Loose
}

export interface LibraryDiagnosis {
  ZhenDuanMC: string
  PinYinMa: Loose
}

/** A booking in a patient's history. */
export interface HistoryRow {
  ID: Loose
  /** "挂号", "检查" or "住院". */
  LiShiJLLX: Loose
  XiangMuMC: Loose
  ZhuangTai: Loose
  ShiJian: Loose
  YuYueYY: Loose
  YiYuanID: Loose
  /** "1": the partner hospital shows its own report or record. */
  TiaoZhuanLX: Loose
}

export interface RegistryStay {
  ZhuYuanID: Loose
  /** Begins with "yyyy-MM-dd". */
  ZhuYuanSJ: Loose
  ZhuYuanKS: Loose
  ZhuYuanYY: Loose
  BingQuMC: Loose
  ChuangHao: Loose
}

import type { Loose } from '../loose'

export interface VisitRow {
  JiuZhenID: Loose
  JiuZhenKH: Loose
  /** Begins with "yyyy-MM-dd". */
  JiuZhenSJ: Loose
  JiuZhenKS: Loose
  JiuZhenYY?: Loose
  ZhuZhenDuan?: Loose
}

export interface VisitFindings {
  ZhuZhenDuan?: Loose
  CiZhenDuan?: Loose
  ZhenDuanSM?: Loose
  BingZhuangMS?: Loose
  BingZhuangMC?: Loose
  ZhenDuanRQ?: Loose
  FaBingRQ?: Loose
  BingRenQX?: Loose
  ZhuSu?: Loose
  XianBingShi?: Loose
  JiWangShi?: Loose
  TiWen?: Loose
  ShouSuoYa?: Loose
  ShuZhangYa?: Loose
  ZhiLiaoCL?: Loose
  YiJian?: Loose
}

/** A drug of a visit. Drugs of one prescription are neighbouring rows. */
export interface PrescribedDrug {
  ChuFangID: Loose
  /** Neighbouring rows with the same number are given together. */
  ZuHao?: Loose
  /** Type of the prescription, where the id 4 is herbal, and its category. */
  ChuFangLX?: Loose
  ChuFangLXID?: Loose
  ChuFangLB?: Loose
  YaoPinMC?: Loose
  GuiGe?: Loose
  ShuLiang?: Loose
  BaoZhuangDW?: Loose
  JiLiang?: Loose
  JiLiangDW?: Loose
  GeiYaoFS?: Loose
  ShiYongPC?: Loose
  YongYaoTS?: Loose
  /** Doses of a herbal prescription. */
  TieShu?: Loose
}

import type { ServiceValue } from '../serviceValue'

export interface VisitRow {
  JiuZhenID: ServiceValue
  JiuZhenKH: ServiceValue
  /** Begins with "yyyy-MM-dd". */
  JiuZhenSJ: ServiceValue
  JiuZhenKS: ServiceValue
  JiuZhenYY?: ServiceValue
  BingRenXM?: ServiceValue
  ZhuZhenDuan?: ServiceValue
}

export interface VisitFindings {
  ZhuZhenDuan?: ServiceValue
  CiZhenDuan?: ServiceValue
  ZhenDuanSM?: ServiceValue
  BingZhuangMS?: ServiceValue
  BingZhuangMC?: ServiceValue
  ZhenDuanRQ?: ServiceValue
  FaBingRQ?: ServiceValue
  BingRenQX?: ServiceValue
  ZhuSu?: ServiceValue
  XianBingShi?: ServiceValue
  JiWangShi?: ServiceValue
  TiWen?: ServiceValue
  ShouSuoYa?: ServiceValue
  ShuZhangYa?: ServiceValue
  ZhiLiaoCL?: ServiceValue
  YiJian?: ServiceValue
}

/** A drug of a visit. Drugs of one prescription are neighbouring rows. */
export interface PrescribedDrug {
  ChuFangID: ServiceValue
  /** Neighbouring rows with the same number are given together. */
  ZuHao?: ServiceValue
  /** Type of the prescription, where the id 4 is herbal, and its category. */
  ChuFangLX?: ServiceValue
  ChuFangLXID?: ServiceValue
  ChuFangLB?: ServiceValue
  YaoPinMC?: ServiceValue
  GuiGe?: ServiceValue
  ShuLiang?: ServiceValue
  BaoZhuangDW?: ServiceValue
  JiLiang?: ServiceValue
  JiLiangDW?: ServiceValue
  GeiYaoFS?: ServiceValue
  ShiYongPC?: ServiceValue
  YongYaoTS?: ServiceValue
  /** Doses of a herbal prescription. */
  TieShu?: ServiceValue
}

import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

/** The request to use a restricted antibiotic, in a list or a push. */
export interface AntibioticRequest {
  ShenQingDID: ServiceValue
  YaoPinID: ServiceValue
  YaoWuMC: ServiceValue

  BingRenXM: ServiceValue
  XingBie?: string | null
  NianLing?: ServiceValue
  BingRenNL?: ServiceValue
  BingAnHao: ServiceValue
  KeShiID: ServiceValue
  KeShiMC: ServiceValue
  BingRenCH: ServiceValue
  BingRenZYID: ServiceValue
  LinChuangZD: ServiceValue
  BingQingMS?: ServiceValue

  JiLiang?: ServiceValue
  YongFa?: ServiceValue
  LiaoCheng?: ServiceValue
  /** Hospital 0004: purpose, frequency and days. */
  YongYaoMD?: ServiceValue
  GeiYaoPC?: ServiceValue
  GeiYaoTS?: ServiceValue

  ShenQingLY: ServiceValue
  ShenQingRen: ServiceValue
  ShenQingRXM: ServiceValue
  /** Begins with "yyyy-MM-dd". */
  ShenQingRQ: ServiceValue

  /** "0" pending, "1" passed, "2" refused; at hospital 6012 one such character for each of two levels. */
  ShenPiZT: ServiceValue
  HuiZhenJY?: ServiceValue
  HuiZhenRen?: ServiceValue
  HuiZhenRQ?: ServerDateText | null

  /** 0 "越级", 1 "特殊级". This field and all below: hospital 6012 only. */
  ShenQingLX?: ServiceValue
  /** The user's role for this request: 1 专家, 2 临床药师, 3 科主任, 4 医务科. */
  ZhuanJiaBZ?: ServiceValue
  GuiGe?: ServiceValue
  YueJiLY?: ServiceValue
  /** 0: for prevention. */
  YongYaoXZ?: ServiceValue
  GanRanBW?: ServiceValue
  ZhiBingJunMC?: ServiceValue
  TiWen?: ServiceValue
  BaiXiBao?: ServiceValue
  ZhongXingLi?: ServiceValue
  JiangGaiSY?: ServiceValue
  FanYinDB?: ServiceValue
  /** The second level's decision. */
  ZhuanJiaRen?: ServiceValue
  ZhuanJiaRQ?: ServerDateText | null
  ZhuanJiaJY?: ServiceValue
}

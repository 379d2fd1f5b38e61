import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

/** The request to use a restricted antibiotic, in a list or a push. */
export interface AntibioticRequest {
  ShenQingDID: Loose
  YaoPinID: Loose
  YaoWuMC: Loose

  BingRenXM: Loose
  XingBie?: string | null
  NianLing?: Loose
  BingRenNL?: Loose
  BingAnHao: Loose
  KeShiID: Loose
  KeShiMC: Loose
  BingRenCH: Loose
  BingRenZYID: Loose
  LinChuangZD: Loose
  BingQingMS?: Loose

  JiLiang?: Loose
  YongFa?: Loose
  LiaoCheng?: Loose
  /** Hospital 0004: purpose, frequency and days. */
  YongYaoMD?: Loose
  GeiYaoPC?: Loose
  GeiYaoTS?: Loose

  ShenQingLY: Loose
  ShenQingRen: Loose
  ShenQingRXM: Loose
  /** Begins with "yyyy-MM-dd". */
  ShenQingRQ: Loose

  /** "0" pending, "1" passed, "2" refused; at hospital 6012 one such character for each of two levels. */
  ShenPiZT: Loose
  HuiZhenJY?: Loose
  HuiZhenRen?: Loose
  HuiZhenRQ?: ServerDateText | null

  /** 0 "越级", 1 "特殊级". This field and all below: hospital 6012 only. */
  ShenQingLX?: Loose
  /** The user's role for this request: 1 专家, 2 临床药师, 3 科主任, 4 医务科. */
  ZhuanJiaBZ?: Loose
  GuiGe?: Loose
  YueJiLY?: Loose
  /** 0: for prevention. */
  YongYaoXZ?: Loose
  GanRanBW?: Loose
  ZhiBingJunMC?: Loose
  TiWen?: Loose
  BaiXiBao?: Loose
  ZhongXingLi?: Loose
  JiangGaiSY?: Loose
  FanYinDB?: Loose
  /** The second level's decision. */
  ZhuanJiaRen?: Loose
  ZhuanJiaRQ?: ServerDateText | null
  ZhuanJiaJY?: Loose
}

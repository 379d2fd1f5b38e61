import type { ActionKey } from './actions'
import type { Loose } from './loose'
import type { NewMember } from './rows/chat'
import type { RemarkAttachment } from './rows/notes'
import type { OrdersSectionRecord } from './rows/ordering'
import type { Fields, SaveForm } from './rows/visit'

/** Fields that every caller must set, even to nothing. Optional ones have the type `Fields`. */
type All<Name extends string> = Record<Name, Loose>

/** The fields that each save posts, by action. An action that is missing here may post anything. */
// prettier-ignore
export interface Saves {
  // Clinic visits
  AddBingRenDA: All<
    | 'YiShengID' | 'BingRenXM' | 'JiaTingDZ' | 'ShouJiHao' | 'ShenFenZH' | 'LianXiRen' | 'LianXiRGX' | 'BeiZhu'
    | 'BingRenLB' | 'SheBaoKH' | 'YiDiDM'
  >
  SaveYiShengJZ: Reception
  SaveYiShengJZForBR: Reception & All<'JieZhenLY' | 'OpenID'>
  UpdateYuYueJL: All<'JuJueYY' | 'YuYueJLUID'> & Fields<'ZhiGongGH' | 'BingRenID'>
  SaveWenZhenJL: All<
    | 'NeiRong' | 'BingRenID' | 'BingRenXM' | 'JieZhenJLUID' | 'JiuZhenKH' | 'NeiRongLX' | 'OpenID' | 'TuPianDZ'
    | 'YiShengHFBZ' | 'YiShengID' | 'YiShengXM' | 'YuYueJLUID' | 'YuYueLY'
  >
  SynYWQRecipe: All<
    | 'urId' | 'openId' | 'patientName' | 'patientAge' | 'patientSex' | 'patientCard' | 'patientCardType'
    | 'recipeTime' | 'hashType' | 'hashValue'
  >
  /** The short form ends a consultation that has no record. */
  UpdateZhenJian: SaveForm | Pick<SaveForm, 'YuYueJL' | 'YiShengJZMList' | 'YiShengJZSList'>

  // Prescriptions
  SaveYiShengJZM: All<'JieZhenUID' | 'ChuFangLX' | 'ChuFangLXMC' | 'KaiDanYSID' | 'KaiDanYSXM'>
  DeleteKangJunYWSQ: All<'ShenQingID'>
  /** The second form is for hospitals with two levels of approval. */
  UpdateKangShengSSP:
    | All<'ShenQingDID' | 'ZhiGongGH' | 'ShenQingTZ' | 'HuiZhenJY'>
    | All<'kangShengSSPID' | 'keShiZJGH' | 'keShiZJXM' | 'keShiZJYJ' | 'zhuangTai' | 'type' | 'ZhuanJiaBZ'>

  // Exams, lab tests and treatments
  AddKaiDan: Pick<OrdersSectionRecord, 'JianChaD' | 'JianYanDList'> & All<
    | 'ZhuYuanBZ' | 'BingRenID' | 'JiuZhenKH' | 'XingBie' | 'XingMing' | 'NianLing' | 'ShenFenZH' | 'ShouJiHao'
    | 'KaiDanSJ' | 'JiuZhenKSID' | 'JiuZhenYSID'
  >
  CancelKaiDan: All<
    'SHENQINGDANID' | 'ZhuYuanBZ' | 'JiuZhenYSID' | 'BiaoZhi' | 'BingRenID' | 'BingRenXM' | 'ZhiGongGH'
  >

  // Bookings
  SaveGuaHaoYY: All<
    | 'JIUZHENKLX' | 'JIUZHENKH' | 'ZHENGJIANLX' | 'ZHENGJIANHM' | 'XINGMING' | 'YIZHOUPBID' | 'DANGTIANPBID'
    | 'RIQI' | 'GUAHAOBC' | 'GUAHAOLB' | 'KESHIDM' | 'YISHENGDM' | 'GUAHAOXH' | 'YUYUELY' | 'LIANXIDH' | 'YUYUEYY'
    | 'ZHIFUMX' | 'JIGOUDM'
  >
  SaveMenZhenZZ: All<
    | 'HuanZheID' | 'XingMing' | 'ShouJiHao' | 'ShenFenZH' | 'YuYueKS' | 'YiYuanID' | 'YuYueYY' | 'JiuZhenRQ'
    | 'JiuZhenSJD' | 'GuaHaoFei' | 'SheQuID' | 'YuYueSQ' | 'YuYueYS' | 'YiShengZC' | 'YuYueKSID' | 'YuYueYSID'
    | 'QuHaoMM' | 'GuaHaoXH' | 'JiuZhenKH'
  >
  /** The first form is for a number that a community has booked, the second for one of the doctor's own. */
  SaveGuaHaoYYTH:
    | All<
      | 'JIUZHENKLX' | 'JIUZHENKH' | 'ZHENGJIANLX' | 'ZHENGJIANHM' | 'XINGMING' | 'YUYUELY' | 'QUHAOMM' | 'JIGOUDM'
    >
    | All<
      | 'QUHAOMM' | 'JIGOUDM' | 'KESHIMC' | 'YISHENGXM' | 'GUAHAOXH' | 'XINGMING' | 'JIUZHENKH' | 'JIUZHENSJD'
      | 'BingRenID' | 'ZhiGongGH'
    >
  UpdateMenZhenZZZT: All<'YuYueGHID' | 'YuYueZT'>
  SaveSheBeiYY: ExamBooking
  AddSheBeiYY: ExamBooking & All<'YUYUESQDBH' | 'JIANCHAHAO' | 'HUANZHEID' | 'JIANCHAXMLX' | 'SHEQUID'>
  CancelSheBeiYYQX: All<'YUYUESQDBH' | 'YEWULX' | 'JIGOUDM'>

  // Admissions and referrals
  SaveRuYuanSQ: All<
    | 'YiYuanID' | 'ShenQingSQ' | 'HuanZheID' | 'XingMing' | 'XingBie' | 'NianLing' | 'ShouJiHao' | 'JiuZhenKH'
    | 'ShenFenZH' | 'ChuShengRQ' | 'JiaTingZZ' | 'LinChuangZD' | 'YuYueZYSJ'
  > & Fields<
    | 'SheQuID' | 'LianXiRen' | 'GuanXi' | 'LianXiDH' | 'BeiZhu' | 'RuYuanBQ' | 'RuYuanKS' | 'RuYuanBQID'
    | 'RuYuanKSID' | 'BingLiID' | 'LeiXing'
  >
  SaveRuYuanSH: All<
    'RuYuanSQID' | 'RuYuanKS' | 'RuYuanKSID' | 'JuJueYY' | 'YuYueZYSJ' | 'ChuangWei' | 'ShenHeDZ' | 'CaoZuoRen'
  > & Fields<'LeiXing' | 'RuYuanBQID' | 'LianXiDH'>
  UpdateRuYuanSQZT: All<'RuYuanSQID' | 'ShenQingZT'>
  SaveHisRuYuanSQ: All<
    | 'YiYuanID' | 'HuanZheID' | 'XingMing' | 'XingBie' | 'NianLing' | 'ShouJiHao' | 'JiuZhenKH' | 'ShenFenZH'
    | 'CaoZuoRGH' | 'CaoZuoRen' | 'LinChuangZD' | 'RuYuanBQ' | 'RuYuanKS' | 'RuYuanBQID' | 'RuYuanKSID'
    | 'YuYueZYSJ' | 'JiZhenBZ' | 'RiJianBF' | 'VIPBF' | 'QiangZhiZF'
  >
  RuYuanSQQX: All<
    'YuYueBRID' | 'JiuZhenKH' | 'XingMing' | 'RuYuanKSMC' | 'RuYuanBQMC' | 'YuYueZYSJ' | 'BingRenID' | 'ZhiGongGH'
  >
  SaveBingLiXX: All<'BingLiSM' | 'YiYuanID'>
  UpdateBingLiXX: All<'BingLiID' | 'BingLiSM'>
  SaveZhuanZhenSQD: All<
    | 'ZhuanSongYY' | 'BingRenID' | 'BingRenXM' | 'SheQuID' | 'ZhuYuanKSID' | 'ZhuYuanKSMC' | 'ZhenDuan' | 'NianLing'
    | 'ShouJiHao' | 'DianHuaHao' | 'ShenFenZhen' | 'ChuShengRQ' | 'JuZhuDZ' | 'JiaShuXM' | 'JiaShuDH' | 'GongZuoDW'
    | 'ShiMinKa' | 'ZhuanSongPG' | 'ZhuanSongGJ' | 'ZhuanSongYS' | 'ZhuanSongDH' | 'QiWangZYSJ' | 'ZhuanSongMS'
    | 'JieZhenYY' | 'JieZhenKS' | 'JieZhenLX' | 'ChuBuZD' | 'BingQingMS' | 'BingRenZS' | 'BingRenTZ' | 'JianChaJY'
    | 'YiBaoKH'
  >

  XiaZhuanBL: All<'YiYuanID' | 'SheQuID' | 'BingRenID' | 'BingRenXM' | 'ZhuYuanKSID' | 'ZhuYuanKSMC' | 'ZhenDuan'>
  CancelXiaZhuanBL: All<'XiaZhuanBLID'>
  SaveZaiXianBZ: All<
    | 'YiShengID' | 'YiShengXM' | 'BingRenID' | 'BingRenXM' | 'NeiRong' | 'XiaJiYSID' | 'XiaJiYSXM' | 'XiaJiYYID'
    | 'OpenID'
  >

  // Registry and follow-up
  SaveOrUpdateBingRenXX: Fields<'YiYuanID'> & All<
    | 'HuanZheID' | 'XingMing' | 'XingBie' | 'NianLing' | 'ShouJiHao' | 'JiuZhenKH' | 'ShenFenZH' | 'JiaTingDZ'
    | 'LianXiRen' | 'GuanXi' | 'LianXiRDH' | 'SheQuID' | 'BiaoQian'
  >
  CancelBingRenXX: All<'HuanZheID' | 'SheQuID'>
  BingRenGZCZ: All<'BingRenUID' | 'GuanZhu'>
  SaveHuanZhenSC: All<'ZhiGongGH' | 'BingRenID' | 'ZuoFeiBZ'>
  SaveHuanZhenBQ: All<'ZhiGongGH' | 'ZhiGongXM' | 'BingRenID' | 'BingRenXM'> & {
    BiaoQianList: All<'BiaoQianID' | 'BiaoQianMC'>[]
  }
  /** The first form is a new plan, the second the record of what has been done. */
  SaveSuiFangJH:
    | (FollowUp & All<'ZhiGongGH' | 'ZhiGongXM' | 'SuiFangLB'> & Fields<'BingRenID' | 'BingRenXM'>)
    | (FollowUp & All<'ID'>)
  CancelSuiFangJH: All<'SuiFangJHID'>
  SaveTiXing: All<'ZhiGongGH' | 'zhiGongXM' | 'TiXingLB' | 'TiXingNR'> & {
    HuanZheList: All<'BingRenID' | 'BingRenXM' | 'BingRenXB' | 'BingRenNL' | 'ShouJiHao'>[]
  }

  // Remarks and case notes
  SaveBingRenBZ: All<'BingRenZYID' | 'YongHuID' | 'YongHuXM' | 'BeiZhu'> & { BeiZhuFJs: RemarkAttachment[] }
  DeleteBingRenBZ: All<'ID'>
  DeleteBingRenBZFJ: All<'ID'>
  SaveBingLiYY: All<
    'BingAnHao' | 'BingLiBT' | 'BingLiNR' | 'BingRenID' | 'BingRenXM' | 'KeShiMC' | 'ChuangWeiHao' | 'ID'
  >
  DeleteBingLi: All<'ID'>
  SaveXueTangXNBQBR: All<'CaoZuoLX' | 'CaoZuoRGH' | 'BingRenID'>

  // Critical values
  UpdateJianYanWJZFK: All<'JianYanWZJID' | 'ZhiGongGH' | 'BeiZhu' | 'QueRenRXM'>
  UpdateJianChaWJZFK: All<'JianChaID' | 'QueRenRGH' | 'QueRenRXM' | 'QueRenYJ'>

  // Consultations
  SaveYYHuiZhenSQD: All<
    | 'HuiHuaID' | 'BingRenCH' | 'BingRenXM' | 'BingRenXB' | 'BingRenNL' | 'BingRenSJH' | 'BingRenBAH'
    | 'BingRenRYRQ' | 'BiaoTi' | 'BingQingZY' | 'LinChuangZD' | 'YaoQiuMD' | 'HuiZhenYQRQ' | 'KeShiID' | 'KeShiMC'
    | 'BingRenZYID'
  > & { HuiZhenRList: All<'YongHuID' | 'YongHuGH' | 'YongHuXM'>[] }
  SaveHuiZhenXX: { HuiZhenXXList: (NewMember & All<'YongHuMing2' | 'className'>)[] }
  UpdateHuiZhenXX: All<'HuiZhenSQDID' | 'HuiZhenZT'> | All<'HuiZhenSQDID' | 'YongHuGH' | 'HuiZhenYJ'>
  CancelHuiZhenXX: All<'HuiZhenSQDID' | 'YongHuGH'>
  UpdateHuiZhenDan: All<'HuiZhenID'>
  UpdateMDTSP: All<'HuiZhenZT' | 'HuiZhenYJ' | 'JuJueYY' | 'JLXH' | 'ZhiGongID'>
}

type FollowUp = All<'SuiFangRQ' | 'SuiFangFS' | 'ZhiXingSJ' | 'SuiFangNR' | 'SuiFangZT'>

// prettier-ignore
type Reception = All<
  | 'BingRenID' | 'BingRenLBID' | 'BingRenLBMC' | 'BingRenSJH' | 'BingRenXM' | 'JieZhenKSID' | 'JieZhenKSMC'
  | 'JieZhenSJ' | 'JieZhenYSID' | 'JieZhenYSXM' | 'JiuZhenKH' | 'NianLing' | 'ShenFenZH' | 'WenZhenSJ' | 'XingBie'
  | 'YouXiaoSJ' | 'YuYueJLUID' | 'YuYueKSMC'
>

// prettier-ignore
type ExamBooking = Fields<'YUYUEJSSJ'> & All<
  | 'JIANCHAKSDM' | 'JIANCHAKSMC' | 'BINGRENFPH' | 'BINGRENLX' | 'BINGRENLXMC' | 'BINGRENKH' | 'BINGRENMZH'
  | 'BINGRENZYH' | 'BINGRENBQDM' | 'BINGRENBQMC' | 'BINGRENCWH' | 'BINGRENXM' | 'BINGRENXB' | 'BINGRENNL'
  | 'BINGRENCSRQ' | 'BINGRENLXDZ' | 'BINGRENLXDH' | 'SHENQINGYSGH' | 'SHENQINGYSMC' | 'SHENQINGYYDM'
  | 'SHENQINGYYMC' | 'YUYUERQ' | 'YUYUESJ' | 'YUYUEH' | 'JIANCHASBDM' | 'JIANCHASBMC' | 'JIANCHASBDD'
  | 'SHENFENZH' | 'YUYUESF' | 'YUYUEZT' | 'JIANCHASQDBH' | 'YINGXIANGFX' | 'JIUZHENKLX' | 'JIUZHENKH' | 'YEWULX'
  | 'XIANGMUHS' | 'YEWULY' | 'BINGQINGMS' | 'ZHENDUAN' | 'BINGRENTZ' | 'QITAJC' | 'BINGRENZS' | 'PUFANG'
  | 'JICHUSJLY' | 'JIANCHAINFO' | 'JIGOUDM'
>

/**
 * Actions that aren't in `Saves`. Only these take a type for their answer, as in `post<Row>('GetX')`. For an action
 * in `Saves`, type the variable: `const made: Row | undefined = await post('SaveX', params)`.
 */
export type OtherAction = Exclude<ActionKey, keyof Saves>

/** The type of a field that `Saves` doesn't have: no value fits it. */
interface NotInSaves {
  '': never
}

type NamesIn<Form> = Form extends unknown ? keyof Form : never

/** What may be posted to an action: for a save one of its forms, without any other field. */
export type Posted<Action, Params> = Action extends keyof Saves
  ? Saves[Action] & { [Name in Exclude<keyof Params, NamesIn<Saves[Action]>>]: NotInSaves }
  : unknown

import type { ActionKey } from './actions'
import type { ServiceValue } from './serviceValue'
import type { NewChatMember } from './rows/chat'
import type { RemarkAttachment } from './rows/notes'
import type { OrdersSectionRecord } from './rows/ordering'
import type { OptionalFields, VisitSaveForm } from './rows/visit'

/** Fields that every caller must set, even to nothing. Optional ones have the type `OptionalFields`. */
type RequiredFields<Name extends string> = Record<Name, ServiceValue>

/** The fields that each save posts, by action. An action that is missing here may post anything. */
// prettier-ignore
export interface SaveParams {
  // Clinic visits
  AddBingRenDA: RequiredFields<
    | 'YiShengID' | 'BingRenXM' | 'JiaTingDZ' | 'ShouJiHao' | 'ShenFenZH' | 'LianXiRen' | 'LianXiRGX' | 'BeiZhu'
    | 'BingRenLB' | 'SheBaoKH' | 'YiDiDM'
  >
  SaveYiShengJZ: VisitStartFields
  SaveYiShengJZForBR: VisitStartFields & RequiredFields<'JieZhenLY' | 'OpenID'>
  UpdateYuYueJL: RequiredFields<'JuJueYY' | 'YuYueJLUID'> & OptionalFields<'ZhiGongGH' | 'BingRenID'>
  SaveWenZhenJL: RequiredFields<
    | 'NeiRong' | 'BingRenID' | 'BingRenXM' | 'JieZhenJLUID' | 'JiuZhenKH' | 'NeiRongLX' | 'OpenID' | 'TuPianDZ'
    | 'YiShengHFBZ' | 'YiShengID' | 'YiShengXM' | 'YuYueJLUID' | 'YuYueLY'
  >
  SynYWQRecipe: RequiredFields<
    | 'urId' | 'openId' | 'patientName' | 'patientAge' | 'patientSex' | 'patientCard' | 'patientCardType'
    | 'recipeTime' | 'hashType' | 'hashValue'
  >
  /** The short form ends a visit that has no record. */
  UpdateZhenJian: VisitSaveForm | Pick<VisitSaveForm, 'YuYueJL' | 'YiShengJZMList' | 'YiShengJZSList'>

  // Prescriptions
  SaveYiShengJZM: RequiredFields<'JieZhenUID' | 'ChuFangLX' | 'ChuFangLXMC' | 'KaiDanYSID' | 'KaiDanYSXM'>
  DeleteKangJunYWSQ: RequiredFields<'ShenQingID'>
  /** The second form is for hospitals with two levels of approval. */
  UpdateKangShengSSP:
    | RequiredFields<'ShenQingDID' | 'ZhiGongGH' | 'ShenQingTZ' | 'HuiZhenJY'>
    | RequiredFields<'kangShengSSPID' | 'keShiZJGH' | 'keShiZJXM' | 'keShiZJYJ' | 'zhuangTai' | 'type' | 'ZhuanJiaBZ'>

  // Exams, lab tests and treatments
  AddKaiDan: Pick<OrdersSectionRecord, 'JianChaD' | 'JianYanDList'> & RequiredFields<
    | 'ZhuYuanBZ' | 'BingRenID' | 'JiuZhenKH' | 'XingBie' | 'XingMing' | 'NianLing' | 'ShenFenZH' | 'ShouJiHao'
    | 'KaiDanSJ' | 'JiuZhenKSID' | 'JiuZhenYSID'
  >
  CancelKaiDan: RequiredFields<
    'SHENQINGDANID' | 'ZhuYuanBZ' | 'JiuZhenYSID' | 'BiaoZhi' | 'BingRenID' | 'BingRenXM' | 'ZhiGongGH'
  >

  // Bookings
  SaveGuaHaoYY: RequiredFields<
    | 'JIUZHENKLX' | 'JIUZHENKH' | 'ZHENGJIANLX' | 'ZHENGJIANHM' | 'XINGMING' | 'YIZHOUPBID' | 'DANGTIANPBID'
    | 'RIQI' | 'GUAHAOBC' | 'GUAHAOLB' | 'KESHIDM' | 'YISHENGDM' | 'GUAHAOXH' | 'YUYUELY' | 'LIANXIDH' | 'YUYUEYY'
    | 'ZHIFUMX' | 'JIGOUDM'
  >
  SaveMenZhenZZ: RequiredFields<
    | 'HuanZheID' | 'XingMing' | 'ShouJiHao' | 'ShenFenZH' | 'YuYueKS' | 'YiYuanID' | 'YuYueYY' | 'JiuZhenRQ'
    | 'JiuZhenSJD' | 'GuaHaoFei' | 'SheQuID' | 'YuYueSQ' | 'YuYueYS' | 'YiShengZC' | 'YuYueKSID' | 'YuYueYSID'
    | 'QuHaoMM' | 'GuaHaoXH' | 'JiuZhenKH'
  >
  /** The first form is for a number that a community has booked, the second for one of the doctor's own. */
  SaveGuaHaoYYTH:
    | RequiredFields<
      | 'JIUZHENKLX' | 'JIUZHENKH' | 'ZHENGJIANLX' | 'ZHENGJIANHM' | 'XINGMING' | 'YUYUELY' | 'QUHAOMM' | 'JIGOUDM'
    >
    | RequiredFields<
      | 'QUHAOMM' | 'JIGOUDM' | 'KESHIMC' | 'YISHENGXM' | 'GUAHAOXH' | 'XINGMING' | 'JIUZHENKH' | 'JIUZHENSJD'
      | 'BingRenID' | 'ZhiGongGH'
    >
  UpdateMenZhenZZZT: RequiredFields<'YuYueGHID' | 'YuYueZT'>
  SaveSheBeiYY: ExamBookingFields
  AddSheBeiYY: ExamBookingFields & RequiredFields<'YUYUESQDBH' | 'JIANCHAHAO' | 'HUANZHEID' | 'JIANCHAXMLX' | 'SHEQUID'>
  CancelSheBeiYYQX: RequiredFields<'YUYUESQDBH' | 'YEWULX' | 'JIGOUDM'>

  // Admissions and referrals
  SaveRuYuanSQ: RequiredFields<
    | 'YiYuanID' | 'ShenQingSQ' | 'HuanZheID' | 'XingMing' | 'XingBie' | 'NianLing' | 'ShouJiHao' | 'JiuZhenKH'
    | 'ShenFenZH' | 'ChuShengRQ' | 'JiaTingZZ' | 'LinChuangZD' | 'YuYueZYSJ'
  > & OptionalFields<
    | 'SheQuID' | 'LianXiRen' | 'GuanXi' | 'LianXiDH' | 'BeiZhu' | 'RuYuanBQ' | 'RuYuanKS' | 'RuYuanBQID'
    | 'RuYuanKSID' | 'BingLiID' | 'LeiXing'
  >
  SaveRuYuanSH: RequiredFields<
    'RuYuanSQID' | 'RuYuanKS' | 'RuYuanKSID' | 'JuJueYY' | 'YuYueZYSJ' | 'ChuangWei' | 'ShenHeDZ' | 'CaoZuoRen'
  > & OptionalFields<'LeiXing' | 'RuYuanBQID' | 'LianXiDH'>
  UpdateRuYuanSQZT: RequiredFields<'RuYuanSQID' | 'ShenQingZT'>
  SaveHisRuYuanSQ: RequiredFields<
    | 'YiYuanID' | 'HuanZheID' | 'XingMing' | 'XingBie' | 'NianLing' | 'ShouJiHao' | 'JiuZhenKH' | 'ShenFenZH'
    | 'CaoZuoRGH' | 'CaoZuoRen' | 'LinChuangZD' | 'RuYuanBQ' | 'RuYuanKS' | 'RuYuanBQID' | 'RuYuanKSID'
    | 'YuYueZYSJ' | 'JiZhenBZ' | 'RiJianBF' | 'VIPBF' | 'QiangZhiZF'
  >
  RuYuanSQQX: RequiredFields<
    'YuYueBRID' | 'JiuZhenKH' | 'XingMing' | 'RuYuanKSMC' | 'RuYuanBQMC' | 'YuYueZYSJ' | 'BingRenID' | 'ZhiGongGH'
  >
  SaveBingLiXX: RequiredFields<'BingLiSM' | 'YiYuanID'>
  UpdateBingLiXX: RequiredFields<'BingLiID' | 'BingLiSM'>
  SaveZhuanZhenSQD: RequiredFields<
    | 'ZhuanSongYY' | 'BingRenID' | 'BingRenXM' | 'SheQuID' | 'ZhuYuanKSID' | 'ZhuYuanKSMC' | 'ZhenDuan' | 'NianLing'
    | 'ShouJiHao' | 'DianHuaHao' | 'ShenFenZhen' | 'ChuShengRQ' | 'JuZhuDZ' | 'JiaShuXM' | 'JiaShuDH' | 'GongZuoDW'
    | 'ShiMinKa' | 'ZhuanSongPG' | 'ZhuanSongGJ' | 'ZhuanSongYS' | 'ZhuanSongDH' | 'QiWangZYSJ' | 'ZhuanSongMS'
    | 'JieZhenYY' | 'JieZhenKS' | 'JieZhenLX' | 'ChuBuZD' | 'BingQingMS' | 'BingRenZS' | 'BingRenTZ' | 'JianChaJY'
    | 'YiBaoKH'
  >

  XiaZhuanBL: RequiredFields<'YiYuanID' | 'SheQuID' | 'BingRenID' | 'BingRenXM' | 'ZhuYuanKSID' | 'ZhuYuanKSMC' | 'ZhenDuan'>
  CancelXiaZhuanBL: RequiredFields<'XiaZhuanBLID'>
  SaveZaiXianBZ: RequiredFields<
    | 'YiShengID' | 'YiShengXM' | 'BingRenID' | 'BingRenXM' | 'NeiRong' | 'XiaJiYSID' | 'XiaJiYSXM' | 'XiaJiYYID'
    | 'OpenID'
  >

  // Registry and follow-up
  SaveOrUpdateBingRenXX: OptionalFields<'YiYuanID'> & RequiredFields<
    | 'HuanZheID' | 'XingMing' | 'XingBie' | 'NianLing' | 'ShouJiHao' | 'JiuZhenKH' | 'ShenFenZH' | 'JiaTingDZ'
    | 'LianXiRen' | 'GuanXi' | 'LianXiRDH' | 'SheQuID' | 'BiaoQian'
  >
  CancelBingRenXX: RequiredFields<'HuanZheID' | 'SheQuID'>
  BingRenGZCZ: RequiredFields<'BingRenUID' | 'GuanZhu'>
  SaveHuanZhenSC: RequiredFields<'ZhiGongGH' | 'BingRenID' | 'ZuoFeiBZ'>
  SaveHuanZhenBQ: RequiredFields<'ZhiGongGH' | 'ZhiGongXM' | 'BingRenID' | 'BingRenXM'> & {
    BiaoQianList: RequiredFields<'BiaoQianID' | 'BiaoQianMC'>[]
  }
  /** The first form is a new plan, the second the record of what has been done. */
  SaveSuiFangJH:
    | (FollowUpFields & RequiredFields<'ZhiGongGH' | 'ZhiGongXM' | 'SuiFangLB'> & OptionalFields<'BingRenID' | 'BingRenXM'>)
    | (FollowUpFields & RequiredFields<'ID'>)
  CancelSuiFangJH: RequiredFields<'SuiFangJHID'>
  SaveTiXing: RequiredFields<'ZhiGongGH' | 'zhiGongXM' | 'TiXingLB' | 'TiXingNR'> & {
    HuanZheList: RequiredFields<'BingRenID' | 'BingRenXM' | 'BingRenXB' | 'BingRenNL' | 'ShouJiHao'>[]
  }

  // Remarks and case notes
  SaveBingRenBZ: RequiredFields<'BingRenZYID' | 'YongHuID' | 'YongHuXM' | 'BeiZhu'> & { BeiZhuFJs: RemarkAttachment[] }
  DeleteBingRenBZ: RequiredFields<'ID'>
  DeleteBingRenBZFJ: RequiredFields<'ID'>
  SaveBingLiYY: RequiredFields<
    'BingAnHao' | 'BingLiBT' | 'BingLiNR' | 'BingRenID' | 'BingRenXM' | 'KeShiMC' | 'ChuangWeiHao' | 'ID'
  >
  DeleteBingLi: RequiredFields<'ID'>
  SaveXueTangXNBQBR: RequiredFields<'CaoZuoLX' | 'CaoZuoRGH' | 'BingRenID'>

  // Critical values
  UpdateJianYanWJZFK: RequiredFields<'JianYanWZJID' | 'ZhiGongGH' | 'BeiZhu' | 'QueRenRXM'>
  UpdateJianChaWJZFK: RequiredFields<'JianChaID' | 'QueRenRGH' | 'QueRenRXM' | 'QueRenYJ'>

  // Consultations
  SaveYYHuiZhenSQD: RequiredFields<
    | 'HuiHuaID' | 'BingRenCH' | 'BingRenXM' | 'BingRenXB' | 'BingRenNL' | 'BingRenSJH' | 'BingRenBAH'
    | 'BingRenRYRQ' | 'BiaoTi' | 'BingQingZY' | 'LinChuangZD' | 'YaoQiuMD' | 'HuiZhenYQRQ' | 'KeShiID' | 'KeShiMC'
    | 'BingRenZYID'
  > & { HuiZhenRList: RequiredFields<'YongHuID' | 'YongHuGH' | 'YongHuXM'>[] }
  SaveHuiZhenXX: { HuiZhenXXList: (NewChatMember & RequiredFields<'YongHuMing2' | 'className'>)[] }
  UpdateHuiZhenXX: RequiredFields<'HuiZhenSQDID' | 'HuiZhenZT'> | RequiredFields<'HuiZhenSQDID' | 'YongHuGH' | 'HuiZhenYJ'>
  CancelHuiZhenXX: RequiredFields<'HuiZhenSQDID' | 'YongHuGH'>
  UpdateHuiZhenDan: RequiredFields<'HuiZhenID'>
  UpdateMDTSP: RequiredFields<'HuiZhenZT' | 'HuiZhenYJ' | 'JuJueYY' | 'JLXH' | 'ZhiGongID'>
}

type FollowUpFields = RequiredFields<'SuiFangRQ' | 'SuiFangFS' | 'ZhiXingSJ' | 'SuiFangNR' | 'SuiFangZT'>

// prettier-ignore
type VisitStartFields = RequiredFields<
  | 'BingRenID' | 'BingRenLBID' | 'BingRenLBMC' | 'BingRenSJH' | 'BingRenXM' | 'JieZhenKSID' | 'JieZhenKSMC'
  | 'JieZhenSJ' | 'JieZhenYSID' | 'JieZhenYSXM' | 'JiuZhenKH' | 'NianLing' | 'ShenFenZH' | 'WenZhenSJ' | 'XingBie'
  | 'YouXiaoSJ' | 'YuYueJLUID' | 'YuYueKSMC'
>

// prettier-ignore
type ExamBookingFields = OptionalFields<'YUYUEJSSJ'> & RequiredFields<
  | 'JIANCHAKSDM' | 'JIANCHAKSMC' | 'BINGRENFPH' | 'BINGRENLX' | 'BINGRENLXMC' | 'BINGRENKH' | 'BINGRENMZH'
  | 'BINGRENZYH' | 'BINGRENBQDM' | 'BINGRENBQMC' | 'BINGRENCWH' | 'BINGRENXM' | 'BINGRENXB' | 'BINGRENNL'
  | 'BINGRENCSRQ' | 'BINGRENLXDZ' | 'BINGRENLXDH' | 'SHENQINGYSGH' | 'SHENQINGYSMC' | 'SHENQINGYYDM'
  | 'SHENQINGYYMC' | 'YUYUERQ' | 'YUYUESJ' | 'YUYUEH' | 'JIANCHASBDM' | 'JIANCHASBMC' | 'JIANCHASBDD'
  | 'SHENFENZH' | 'YUYUESF' | 'YUYUEZT' | 'JIANCHASQDBH' | 'YINGXIANGFX' | 'JIUZHENKLX' | 'JIUZHENKH' | 'YEWULX'
  | 'XIANGMUHS' | 'YEWULY' | 'BINGQINGMS' | 'ZHENDUAN' | 'BINGRENTZ' | 'QITAJC' | 'BINGRENZS' | 'PUFANG'
  | 'JICHUSJLY' | 'JIANCHAINFO' | 'JIGOUDM'
>

/**
 * Actions that aren't in `SaveParams`. Only these take a type for their answer, as in `post<Row>('GetX')`. For an
 * action in `SaveParams`, type the variable: `const made: Row | undefined = await post('SaveX', params)`.
 */
export type UntypedAction = Exclude<ActionKey, keyof SaveParams>

/** The type of a field that `SaveParams` doesn't have: no value fits it. */
interface NotInSaveParams {
  '': never
}

type FieldNamesOf<Form> = Form extends unknown ? keyof Form : never

/** What may be posted to an action: for a save one of its forms, without any other field. */
export type AllowedParams<Action, Params> = Action extends keyof SaveParams
  ? SaveParams[Action] & {
      [Name in Exclude<keyof Params, FieldNamesOf<SaveParams[Action]>>]: NotInSaveParams
    }
  : unknown

/** On when it equals 1, as a number or a text. */
type Switch = number | string
/** Entries separated by ",". */
type CommaSeparatedText = string
type Address = string

/** What one hospital sets for the app; it comes with every sign-in. An absent key means the default. */
export interface HospitalParameters {
  /** 1: the hospital runs the online clinic. 2: outpatient rows open the alliance's record of the visit. */
  云门诊?: Switch
  /** Clinic visits must be signed. */
  诊间签名?: Switch
  不显示患者页?: Switch
  /** Staff may protect their sign-in with a second password. */
  显示二级登录?: Switch
  显示个人权限配置?: Switch
  启用医生简介擅长?: Switch
  启用医生工作量分析?: Switch
  首页轮播图?: Switch
  OA大类?: Switch
  系统名?: string
  版本号?: string

  会诊消息?: Switch
  会话消息?: Switch
  图文咨询?: Switch
  危急值消息?: Switch
  抗生素审批?: Switch
  通讯录启用分院区?: Switch
  /** "0": no mail can be written. */
  邮件发送?: string

  住院病人操作?: CommaSeparatedText
  /** Titles that begin with 病程, 病历 or 护理. */
  住院病人病历tab?: CommaSeparatedText
  /** With the placeholders {brzyid}, {bah} and {bqid}. */
  护理记录地址?: Address
  危急值tab?: CommaSeparatedText
  检验危急值确认?: Switch
  检查危急值确认?: Switch
  /** A lab value is abnormal by its flag alone, not by the reference range. */
  检验异常按照结果标志判断?: Switch
  医嘱默认未停?: Switch
  坐标升序?: Switch
  /** "0": pictures in progress notes keep their size. */
  BingChengImgReset?: string
  /** JSON text: how the images of an exam are reached. */
  云影像地址?: string

  住院人数婴儿过滤?: Switch
  住院病人快速搜索?: Switch
  住院病人按管床医生查看?: Switch
  手术病人列表过滤?: CommaSeparatedText

  启用就诊历史?: Switch
  /** 0: no online schedule. */
  启用网络排班?: Switch
  wenZhenTokenUrl?: Address
  wenZhenUrl?: Address

  文件浏览不可下载?: Switch
  自动签名?: Switch
  河北CAapi签名?: Switch
  /** Id of a notice. */
  专家门诊一览表?: string

  院长日报门诊tab?: CommaSeparatedText
  院长日报住院tab?: CommaSeparatedText
  院长日报门诊去掉名医?: Switch
  院长日报增加全院?: Switch
  院长日报允许查看当日报表?: Switch
  院长查询?: Address
  医共体?: Address
}

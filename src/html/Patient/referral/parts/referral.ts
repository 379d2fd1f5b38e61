import type { Patient } from '@/kit/patientContext'
import { IdCard } from '@/script/identity'
import { readJson } from '@/script/json'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { SavedReferral } from '@/script/rows/referral'

/** The hospital that patients are referred up to. */
export const upperHospitalId = '0009'

export interface ReferralParams {
  zhuanZhenLX?: 'up' | 'down'
  /** The receiving community, or in a review the institution of the case. */
  shequId?: ServiceValue
  shequName?: string
  laiyuan?: 'ShenHe'
  /** Whether the case has been reviewed, as text. */
  ShiFouSH?: ServiceValue
  /** In a review, the patient's other cases: the hospital may answer with one of them. */
  otherCaseIds?: ServiceValue[]
}

export const directionText = ({ zhuanZhenLX }: ReferralParams) =>
  (zhuanZhenLX && { up: '(上转病历)', down: '(下转病历)' }[zhuanZhenLX]) ?? ''

export const receiverIdOf = ({ zhuanZhenLX, shequId }: ReferralParams) =>
  zhuanZhenLX === 'up' ? upperHospitalId : asText(shequId)

/** What the button below the form does. */
export function formModeOf({ laiyuan, ShiFouSH }: ReferralParams) {
  if (laiyuan !== 'ShenHe') return 'submit'
  return equals(ShiFouSH, 'null', 'undefined', '', 0, 'false') ? 'review' : 'reviewed'
}

const fieldsByGroup = {
  BingRenXX: [
    'NianLing',
    'DianHuaHao',
    'ShenFenZhen',
    'JuZhuDZ',
    'JiaShuXM',
    'JiaShuDH',
    'GongZuoDW',
    'ShiMinKa',
    'YiBaoKH'
  ],
  ZhuanSongXX: [
    'ZhuanSongYY',
    'ZhuanSongPG',
    'ZhuanSongGJ',
    'ZhuanSongYS',
    'ZhuanSongDH',
    'ZhuanSongMS',
    'QiWangZYSJ'
  ],
  JieZhenXX: ['JieZhenKS', 'JieZhenLX'],
  BingQingGK: ['ChuBuZD', 'BingQingMS', 'BingRenZS', 'BingRenTZ', 'JianChaJY']
} as const
type FieldGroup = keyof typeof fieldsByGroup

export const fieldTitles = {
  DianHuaHao: '电话号码',
  ShenFenZhen: '身份证号',
  JuZhuDZ: '居住地址',
  JiaShuXM: '家属姓名',
  JiaShuDH: '家属电话',
  GongZuoDW: '工作单位',
  ShiMinKa: '市民卡卡号',
  YiBaoKH: '医保卡号',
  ZhuanSongPG: '转送评估',
  ZhuanSongGJ: '转运工具',
  ZhuanSongYY: '送转医院',
  SongKeShiMC: '送转科室',
  ZhuanSongYS: '送转医生',
  ZhuanSongDH: '送转电话',
  QiWangZYSJ: '期望住院时间',
  ZhuanSongMS: '转诊描述',
  JieZhenKS: '接诊科室',
  JieZhenLX: '转诊类型',
  ChuBuZD: '初步诊断',
  BingQingMS: '病情描述',
  BingRenZS: '病人主诉',
  BingRenTZ: '病人体征',
  JianChaJY: '检查检验'
}

/** The titles of the fields that the form's button sends. A review sends the phone number as it was loaded. */
export function sentFieldTitles(
  formMode: ReturnType<typeof formModeOf>,
  YiYuanID: string
): Partial<typeof fieldTitles> {
  if (formMode === 'submit') return fieldTitles
  const { ShenFenZhen, JuZhuDZ, QiWangZYSJ, JieZhenKS, ChuBuZD, YiBaoKH } = fieldTitles
  const reviewTitles = { ShenFenZhen, JuZhuDZ, QiWangZYSJ, JieZhenKS, ChuBuZD }
  return equals(YiYuanID, upperHospitalId) ? { ...reviewTitles, YiBaoKH } : reviewTitles
}

/** Means of transport, by their code in `ZhuanSongGJ`. */
export const transportByCode = { 1: '救护车', 2: '患者自己转运' }

/** The summary of the condition. Like `ZhuanSongMS`, these fields may have several lines. */
export const conditionFields = fieldsByGroup.BingQingGK
export const multilineFields = ['ZhuanSongMS', ...conditionFields] as const

/** Absent fields are left out of the requests. `ShouJiHao` keeps the phone number as it was loaded. */
export type ReferralForm = Partial<
  Record<
    | (typeof fieldsByGroup)[FieldGroup][number]
    | 'BingRenXM'
    | 'SongKeShiMC'
    | 'ShouJiHao'
    | 'RuYuanSQID'
    | 'RuYuanKSID',
    string
  >
>

export const createEmptyForm = (BingRenXM: string): ReferralForm => ({
  BingRenXM,
  NianLing: '',
  ShouJiHao: '',
  ShenFenZhen: '',
  JuZhuDZ: '',
  GongZuoDW: '',
  ShiMinKa: '',
  SongKeShiMC: '',
  ZhuanSongYY: '',
  JieZhenKS: '',
  RuYuanSQID: '',
  RuYuanKSID: ''
})

export function toReferralForm(savedReferral: SavedReferral): ReferralForm {
  const form: ReferralForm = {}
  for (const [group, fields] of Object.entries(fieldsByGroup)) {
    const values = readJson<Record<string, ServiceValue>>(savedReferral[group as FieldGroup]) ?? {}
    for (const field of fields) form[field] = values[field]?.toString()
  }
  return {
    ...form,
    ShouJiHao: form.DianHuaHao,
    BingRenXM: asText(savedReferral.BingRenXM),
    SongKeShiMC: asText(savedReferral.ZhuYuanKSMC),
    RuYuanSQID: asText(savedReferral.ID),
    RuYuanKSID: asText(savedReferral.ZhuYuanKSID)
  }
}

export function toSubmission(
  form: ReferralForm,
  params: ReferralParams,
  patient: Pick<Patient, '病人ID' | '科室ID'>
) {
  const birthDate = IdCard(asText(form.ShenFenZhen), 1)
  return {
    ZhuanSongYY: form.ZhuanSongYY,
    BingRenID: patient.病人ID,
    BingRenXM: form.BingRenXM,
    SheQuID: receiverIdOf(params),
    ZhuYuanKSID: patient.科室ID,
    ZhuYuanKSMC: form.SongKeShiMC,
    ZhenDuan: directionText(params),
    NianLing: form.NianLing,
    ShouJiHao: form.ShouJiHao,
    DianHuaHao: form.DianHuaHao,
    ShenFenZhen: form.ShenFenZhen,
    ChuShengRQ: birthDate ? `${birthDate} 00:00:00` : undefined,
    JuZhuDZ: form.JuZhuDZ,
    JiaShuXM: form.JiaShuXM,
    JiaShuDH: form.JiaShuDH,
    GongZuoDW: form.GongZuoDW,
    ShiMinKa: form.ShiMinKa,
    ZhuanSongPG: form.ZhuanSongPG,
    ZhuanSongGJ: form.ZhuanSongGJ,
    ZhuanSongYS: form.ZhuanSongYS,
    ZhuanSongDH: form.ZhuanSongDH,
    QiWangZYSJ: form.QiWangZYSJ,
    ZhuanSongMS: form.ZhuanSongMS,
    JieZhenYY: form.ZhuanSongYY,
    JieZhenKS: form.JieZhenKS,
    JieZhenLX: form.JieZhenLX,
    ChuBuZD: form.ChuBuZD,
    BingQingMS: form.BingQingMS,
    BingRenZS: form.BingRenZS,
    BingRenTZ: form.BingRenTZ,
    JianChaJY: form.JianChaJY,
    YiBaoKH: form.YiBaoKH
  }
}

/** What is sent to apply for the patient's admission, once the review is saved. */
export const toAdmissionApplication = (
  form: ReferralForm,
  params: ReferralParams,
  HuanZheID: ServiceValue,
  YiYuanID: string
) => ({
  ShenFenZH: form.ShenFenZhen,
  XingMing: form.BingRenXM,
  XingBie: IdCard(asText(form.ShenFenZhen), 2) || '女',
  ChuShengRQ: IdCard(asText(form.ShenFenZhen), 1),
  ShouJiHao: form.ShouJiHao,
  JiaTingZZ: form.JuZhuDZ,
  JiuZhenKH: equals(YiYuanID, upperHospitalId) ? form.YiBaoKH : '',
  YuYueZYSJ: form.QiWangZYSJ,
  LinChuangZD: form.ChuBuZD,
  ShenQingSQ: params.shequName,
  NianLing: form.NianLing,
  YiYuanID,
  HuanZheID
})

export const toReviewConfirmation = (form: ReferralForm, params: ReferralParams, CaoZuoRen: string) => ({
  RuYuanSQID: form.RuYuanSQID,
  RuYuanKSID: form.RuYuanKSID,
  JuJueYY: '',
  RuYuanKS: form.JieZhenKS,
  YuYueZYSJ: form.QiWangZYSJ,
  ChuangWei: '',
  ShenHeDZ: '2',
  CaoZuoRen,
  RuYuanBQID: receiverIdOf(params),
  LianXiDH: form.ShouJiHao
})

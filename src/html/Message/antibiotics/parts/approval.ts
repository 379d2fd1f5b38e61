import { asCode, asText, equals, type ServiceValue } from '@/script/serviceValue'
import { M_alert } from '@/script/messages'
import { valueByHospital } from '@/script/parameters'
import type { AntibioticRequest } from '@/script/rows/antibiotics'
import { renderTimeLong } from '@/script/serverDates'

/** One level of approval, one with reasons for a refusal, or two levels. */
export type ApprovalVariant = 'plain' | 'reasons' | 'twoLevels'

export const getApprovalVariant = () =>
  valueByHospital<ApprovalVariant>({ '0004': 'reasons', '6012': 'twoLevels' }, 'plain')

export const dayOf = ({ ShenQingRQ }: AntibioticRequest) => asText(ShenQingRQ).slice(0, 10)

const exceedsDoctorLevel = ({ ShenQingLX }: AntibioticRequest) => equals(ShenQingLX, 0)
export const requestTypeTextOf = (request: AntibioticRequest) =>
  exceedsDoctorLevel(request) ? '越级' : '特殊级'

/** The state at each level, one digit per level. The service may send "01" as the number 1. */
const levelStateDigitsOf = ({ ShenPiZT }: AntibioticRequest) =>
  typeof ShenPiZT === 'number' ? asText(ShenPiZT).padStart(2, '0') : asCode(ShenPiZT)

const roleByCode: Record<string, { name: string; level: 0 | 1 } | undefined> = {
  1: { name: '专家', level: 1 },
  2: { name: '临床药师', level: 0 },
  3: { name: '科主任', level: 0 },
  4: { name: '医务科', level: 1 }
}
export const roleOf = ({ ZhuanJiaBZ }: AntibioticRequest) => roleByCode[asCode(ZhuanJiaBZ)]

/** The state at the user's level: "0" until that level has decided, undefined if the request has no state there. */
export function stateAtLevel(request: AntibioticRequest, variant: ApprovalVariant): string | undefined {
  if (variant !== 'twoLevels') return asCode(request.ShenPiZT) || undefined
  const role = roleOf(request)
  const levelStateDigits = levelStateDigitsOf(request)
  return role && levelStateDigits.length === 2 ? levelStateDigits[role.level] : undefined
}

/** Who has decided at the user's level, and their opinion. */
export const decisionAtLevel = (
  request: AntibioticRequest,
  variant: ApprovalVariant
): [decidedBy: ServiceValue, opinion: ServiceValue] =>
  variant === 'twoLevels' && roleOf(request)?.level
    ? [request.ZhuanJiaRen, request.ZhuanJiaJY]
    : [request.HuiZhenRen, request.HuiZhenJY]

export function stateTagOf(state: string) {
  if (state === '0') return { text: '未审批', colour: 'orange' }
  return state === '1' ? { text: '已审批', colour: 'blue' } : { text: '未通过', colour: 'red' }
}

/**
 * Whether the page shows the same of both, apart from the patient, who may have another bed by now, and the date, which a
 * push may write differently.
 */
export function hasSameContent(one: AntibioticRequest, other: AntibioticRequest, variant: ApprovalVariant) {
  const textsOf = (request: AntibioticRequest) =>
    sectionsOf({ ...request, ShenQingRQ: '' }, variant).flatMap(({ lines }) =>
      lines.map(([, value]) => asText(value).trim())
    )
  return textsOf(one).join('\n') === textsOf(other).join('\n')
}

export const alertCorrection = () => M_alert('申请内容已更新，请查看后再审批')

type LabelledValue = [label: string, value: ServiceValue]
export interface Section {
  heading?: string
  lines: LabelledValue[]
}

/** The request and the decisions so far. */
export const sectionsOf = (request: AntibioticRequest, variant: ApprovalVariant): Section[] =>
  variant === 'twoLevels' ? toTwoLevelSections(request) : toOneLevelSections(request, variant)

function toOneLevelSections(request: AntibioticRequest, variant: ApprovalVariant): Section[] {
  const dosageLines =
    variant === 'reasons'
      ? {
          用药目的: request.YongYaoMD,
          单次剂量: request.JiLiang,
          给药方式: request.YongFa,
          给药频次: request.GeiYaoPC,
          给药天数: request.GeiYaoTS
        }
      : { 剂量: request.JiLiang, 用法: request.YongFa, 疗程: request.LiaoCheng }
  const state = asCode(request.ShenPiZT)
  const decisionSection = createSection('审批信息', {
    会诊结果: stateTagOf(state).text,
    会诊意见: request.HuiZhenJY,
    会诊人签名: request.HuiZhenRen,
    会诊日期: renderTimeLong(request.HuiZhenRQ)
  })
  return [
    createSection(undefined, { 临床诊断: request.LinChuangZD, 病史及摘要: request.BingQingMS }),
    createSection('申请信息', {
      申请药物: request.YaoWuMC,
      ...dosageLines,
      申请理由: request.ShenQingLY,
      申请人: `${asText(request.ShenQingRen)}   ${asText(request.ShenQingRXM)}`.trim(),
      申请日期: request.ShenQingRQ
    }),
    ...(equals(state, 1, 2) ? [decisionSection] : [])
  ]
}

function toTwoLevelSections(request: AntibioticRequest): Section[] {
  const isSpecialDrug = !exceedsDoctorLevel(request)
  const [firstState, secondState] = levelStateDigitsOf(request)
  const createDecisionSection = (
    heading: string,
    state: ServiceValue,
    审批人签名: ServiceValue,
    time: ServiceValue,
    会诊意见: ServiceValue
  ) =>
    equals(state, 1, 2) &&
    createSection(heading, {
      审批人签名,
      审批状态: equals(state, 1) ? '通过' : '未通过',
      审批时间: renderTimeLong(asText(time)),
      会诊意见
    })
  const headings = isSpecialDrug ? ['临床药师审批意见', '专家审批意见'] : ['科主任审批意见', '医务科审批意见']
  return [
    createSection(undefined, { 临床诊断: request.LinChuangZD }),
    createSection('申请使用药物信息', {
      申请药物: request.YaoWuMC,
      规格: request.GuiGe,
      用量: request.JiLiang,
      用法: request.YongFa,
      ...(!isSpecialDrug && { 使用理由: request.YueJiLY })
    }),
    isSpecialDrug &&
      createSection('申请用药理由信息', {
        用药性质: equals(request.YongYaoXZ, 0) ? '预防性用药' : '治疗性用药',
        感染部位: request.GanRanBW,
        致病菌名称: request.ZhiBingJunMC
      }),
    isSpecialDrug &&
      createSection('诊治摘要信息', {
        体温: request.TiWen,
        白细胞计数: request.BaiXiBao,
        中性粒细胞百分比: request.ZhongXingLi,
        降钙素原: request.JiangGaiSY,
        C反应蛋白: request.FanYinDB
      }),
    createDecisionSection(headings[0], firstState, request.HuiZhenRen, request.HuiZhenRQ, request.HuiZhenJY),
    createDecisionSection(
      headings[1],
      secondState,
      request.ZhuanJiaRen,
      request.ZhuanJiaRQ,
      request.ZhuanJiaJY
    )
  ].filter(item => !!item)
}

const createSection = (heading: string | undefined, lines: Record<string, ServiceValue>): Section => ({
  heading,
  lines: Object.entries(lines)
})

import { asText, is, type Loose } from '@/script/loose'
import { byHospital } from '@/script/parameters'
import type { AntibioticRequest } from '@/script/rows/antibiotics'
import { renderTimeLong } from '@/script/serverDates'

/** One level of approval, one with reasons for a refusal, or two levels. */
export type Variant = 'plain' | 'reasons' | 'twoLevels'

export const variantHere = () => byHospital<Variant>({ '0004': 'reasons', '6012': 'twoLevels' }, 'plain')

export const dayOf = ({ ShenQingRQ }: AntibioticRequest) => asText(ShenQingRQ).slice(0, 10)

const isOutOfLevel = ({ ShenQingLX }: AntibioticRequest) => is(ShenQingLX, 0)
export const kindOf = (request: AntibioticRequest) => (isOutOfLevel(request) ? '越级' : '特殊级')

/** The state at each level, one digit per level. The service may send "01" as the number 1. */
const levelsOf = ({ ShenPiZT }: AntibioticRequest) =>
  typeof ShenPiZT === 'number' ? asText(ShenPiZT).padStart(2, '0') : asText(ShenPiZT)

const roles: Record<string, { name: string; level: 0 | 1 } | undefined> = {
  1: { name: '专家', level: 1 },
  2: { name: '临床药师', level: 0 },
  3: { name: '科主任', level: 0 },
  4: { name: '医务科', level: 1 }
}
export const roleOf = ({ ZhuanJiaBZ }: AntibioticRequest) => roles[asText(ZhuanJiaBZ)]

/** The state at the user's level: "0" until that level has decided, undefined if the request has no state there. */
export function stateAtLevel(request: AntibioticRequest, variant: Variant): string | undefined {
  if (variant !== 'twoLevels') return asText(request.ShenPiZT) || undefined
  const role = roleOf(request)
  const levels = levelsOf(request)
  return role && levels.length === 2 ? levels[role.level] : undefined
}

/** Who has decided at the user's level, and their opinion. */
export const decisionAtLevel = (request: AntibioticRequest, variant: Variant): [by: Loose, opinion: Loose] =>
  variant === 'twoLevels' && roleOf(request)?.level
    ? [request.ZhuanJiaRen, request.ZhuanJiaJY]
    : [request.HuiZhenRen, request.HuiZhenJY]

export function stateLabel(state: string) {
  if (state === '0') return { text: '未审批', colour: 'orange' }
  return state === '1' ? { text: '已审批', colour: 'blue' } : { text: '未通过', colour: 'red' }
}

type Line = [label: string, value: Loose]
export interface Section {
  heading?: string
  lines: Line[]
}

/** The request and the decisions so far. */
export const sectionsOf = (request: AntibioticRequest, variant: Variant): Section[] =>
  variant === 'twoLevels' ? twoLevels(request) : oneLevel(request, variant)

function oneLevel(request: AntibioticRequest, variant: Variant): Section[] {
  const dosage =
    variant === 'reasons'
      ? {
          用药目的: request.YongYaoMD,
          单次剂量: request.JiLiang,
          给药方式: request.YongFa,
          给药频次: request.GeiYaoPC,
          给药天数: request.GeiYaoTS
        }
      : { 剂量: request.JiLiang, 用法: request.YongFa, 疗程: request.LiaoCheng }
  const state = asText(request.ShenPiZT)
  const decision = section('审批信息', {
    会诊结果: stateLabel(state).text,
    会诊意见: request.HuiZhenJY,
    会诊人签名: request.HuiZhenRen,
    会诊日期: renderTimeLong(request.HuiZhenRQ)
  })
  return [
    section(undefined, { 临床诊断: request.LinChuangZD, 病史及摘要: request.BingQingMS }),
    section('申请信息', {
      申请药物: request.YaoWuMC,
      ...dosage,
      申请理由: request.ShenQingLY,
      申请人: `${asText(request.ShenQingRen)}   ${asText(request.ShenQingRXM)}`.trim(),
      申请日期: request.ShenQingRQ
    }),
    ...(is(state, 1, 2) ? [decision] : [])
  ]
}

function twoLevels(request: AntibioticRequest): Section[] {
  const isSpecial = !isOutOfLevel(request)
  const [first, second] = levelsOf(request)
  const decision = (heading: string, state: Loose, 审批人签名: Loose, time: Loose, 会诊意见: Loose) =>
    is(state, 1, 2) &&
    section(heading, {
      审批人签名,
      审批状态: is(state, 1) ? '通过' : '未通过',
      审批时间: renderTimeLong(asText(time)),
      会诊意见
    })
  const headings = isSpecial ? ['临床药师审批意见', '专家审批意见'] : ['科主任审批意见', '医务科审批意见']
  return [
    section(undefined, { 临床诊断: request.LinChuangZD }),
    section('申请使用药物信息', {
      申请药物: request.YaoWuMC,
      规格: request.GuiGe,
      用量: request.JiLiang,
      用法: request.YongFa,
      ...(!isSpecial && { 使用理由: request.YueJiLY })
    }),
    isSpecial &&
      section('申请用药理由信息', {
        用药性质: is(request.YongYaoXZ, 0) ? '预防性用药' : '治疗性用药',
        感染部位: request.GanRanBW,
        致病菌名称: request.ZhiBingJunMC
      }),
    isSpecial &&
      section('诊治摘要信息', {
        体温: request.TiWen,
        白细胞计数: request.BaiXiBao,
        中性粒细胞百分比: request.ZhongXingLi,
        降钙素原: request.JiangGaiSY,
        C反应蛋白: request.FanYinDB
      }),
    decision(headings[0], first, request.HuiZhenRen, request.HuiZhenRQ, request.HuiZhenJY),
    decision(headings[1], second, request.ZhuanJiaRen, request.ZhuanJiaRQ, request.ZhuanJiaJY)
  ].filter(shown => !!shown)
}

const section = (heading: string | undefined, lines: Record<string, Loose>): Section => ({
  heading,
  lines: Object.entries(lines)
})

import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import { isParameterOn } from '@/script/parameters'
import { mask, badgeTextOf } from '@/script/mask'
import type { DoctorProfileRecord, WorkloadRow } from '@/script/rows/me'
import { storage } from '@/shell/storage'

/** The card of the tab 我的. It is kept on the phone, so that the next start can show it at once. */
export interface ProfileCard {
  /** Name, post and title. */
  XingMing: string
  ShouJiHao: string
  JingYanZhi: ServiceValue
  /** The picture, and the part of the name that is shown without one. */
  TouXiangDZ: string
  TouXiangXM: string
  ZhiGongLB: string
  /** 1: the workload is shown. */
  gzl: 0 | 1
  /** 1: introduction and specialities are shown. */
  jjsc: 0 | 1
  JiuZhenPJ: ServiceValue
  YiShengJJ: string
  YiShengSC: string
  MenZhenRS: ServiceValue
  ZhuYuanRS: ServiceValue
  ShouShuLS: ServiceValue
  MenZhenSR: string
  ZhuYuanSR: string
  MenZhenJCSR: string
  ZhuYuanJCSR: string
}

const unknownText = '暂无'
export const unknownWorkload = {
  MenZhenRS: unknownText,
  ZhuYuanRS: unknownText,
  ShouShuLS: unknownText,
  MenZhenSR: unknownText,
  ZhuYuanSR: unknownText,
  MenZhenJCSR: unknownText,
  ZhuYuanJCSR: unknownText
}

export function cardOf(record: Partial<DoctorProfileRecord>, TouXiangDZ = ''): ProfileCard {
  const { XingMing, ZhiWu, ZhiCheng, ZhiGongLB = '' } = record
  const isDoctor = equals(ZhiGongLB, '医生')
  return {
    ...unknownWorkload,
    XingMing: [XingMing, ZhiWu, ZhiCheng].filter(Boolean).join('_'),
    ShouJiHao: record.ShouJiHao ? mask('phone', record.ShouJiHao) : '',
    JingYanZhi: record.JingYanZhi ?? null,
    TouXiangDZ,
    TouXiangXM: badgeTextOf(XingMing, 'last'),
    ZhiGongLB,
    gzl: isDoctor && isParameterOn('启用医生工作量分析') ? 1 : 0,
    jjsc: isDoctor && isParameterOn('启用医生简介擅长') ? 1 : 0,
    JiuZhenPJ: record.JiuZhenPJ ?? null,
    YiShengJJ: record.YiShengJJ ?? '',
    YiShengSC: record.YiShengSC ?? ''
  }
}

/** Turns "23,456.7" into 23456. */
const toInteger = (value: ServiceValue) => parseInt(asText(value).replaceAll(',', ''), 10)
const tenThousandsText = (amount: number) => `${(amount / 10_000).toFixed(2)}万元`

function incomeText(value: ServiceValue): string {
  const amount = toInteger(value)
  if (isNaN(amount)) return unknownText
  return amount > 10_000 ? tenThousandsText(amount) : `${amount}元`
}

function averageText(hospitalAverage: ServiceValue, totalIncome: ServiceValue, patientCount: ServiceValue) {
  if (asText(hospitalAverage)) return `${hospitalAverage}元`
  const amount = toInteger(totalIncome) / toInteger(patientCount)
  if (!isFinite(amount)) return unknownText
  return amount > 10_000 ? tenThousandsText(amount) : `${amount.toFixed(2)}元`
}

export const workloadOf = (row: WorkloadRow) => ({
  MenZhenRS: row.MenZhenRS ?? unknownText,
  ZhuYuanRS: row.ZhuYuanRS ?? unknownText,
  ShouShuLS: row.ShouShuLS ?? unknownText,
  MenZhenSR: incomeText(row.MenZhenSR),
  ZhuYuanSR: incomeText(row.ZhuYuanSR),
  MenZhenJCSR: averageText(row.MenZhenJCSR, row.MenZhenSR, row.MenZhenRS),
  ZhuYuanJCSR: averageText(row.ZhuYuanJCSR, row.ZhuYuanSR, row.ZhuYuanRS)
})

/** How full each of five stars is, from 0 to 1; none without a rating. */
export function starFillsOf(rating: ServiceValue): number[] {
  const value = parseFloat(asText(rating))
  return isNaN(value) ? [] : [0, 1, 2, 3, 4].map(starIndex => Math.min(1, Math.max(0, value - starIndex)))
}

const cardKey = 'YongHuGRXX'
export const storeCard = (card: ProfileCard) => storage.set(cardKey, JSON.stringify(card))
export const readStoredCard = (): ProfileCard | undefined =>
  JSON.parse(storage.get(cardKey) || 'null') ?? undefined

import { asText, type Loose } from '@/script/loose'
import { isOn } from '@/script/parameters'
import { mask, nameBadge } from '@/script/mask'
import type { DoctorProfileRecord, WorkloadRow } from '@/script/rows/me'
import { storage } from '@/shell/storage'

/** The card of the tab 我的. It is kept on the phone, so that the next start can show it at once. */
export interface ProfileCard {
  /** Name, post and title. */
  XingMing: string
  ShouJiHao: string
  JingYanZhi: Loose
  /** The picture, and the part of the name that is shown without one. */
  TouXiangDZ: string
  TouXiangXM: string
  ZhiGongLB: string
  /** 1: the workload is shown. */
  gzl: 0 | 1
  /** 1: introduction and specialities are shown. */
  jjsc: 0 | 1
  JiuZhenPJ: Loose
  YiShengJJ: string
  YiShengSC: string
  MenZhenRS: Loose
  ZhuYuanRS: Loose
  ShouShuLS: Loose
  MenZhenSR: string
  ZhuYuanSR: string
  MenZhenJCSR: string
  ZhuYuanJCSR: string
}

const unknown = '暂无'
export const noWorkload = {
  MenZhenRS: unknown,
  ZhuYuanRS: unknown,
  ShouShuLS: unknown,
  MenZhenSR: unknown,
  ZhuYuanSR: unknown,
  MenZhenJCSR: unknown,
  ZhuYuanJCSR: unknown
}

export function cardOf(record: Partial<DoctorProfileRecord>, TouXiangDZ = ''): ProfileCard {
  const { XingMing, ZhiWu, ZhiCheng, ZhiGongLB = '' } = record
  const isDoctor = ZhiGongLB === '医生'
  return {
    ...noWorkload,
    XingMing: [XingMing, ZhiWu, ZhiCheng].filter(Boolean).join('_'),
    ShouJiHao: record.ShouJiHao ? mask('phone', record.ShouJiHao) : '',
    JingYanZhi: record.JingYanZhi ?? null,
    TouXiangDZ,
    TouXiangXM: nameBadge(XingMing, 'last'),
    ZhiGongLB,
    gzl: isDoctor && isOn('启用医生工作量分析') ? 1 : 0,
    jjsc: isDoctor && isOn('启用医生简介擅长') ? 1 : 0,
    JiuZhenPJ: record.JiuZhenPJ ?? null,
    YiShengJJ: record.YiShengJJ ?? '',
    YiShengSC: record.YiShengSC ?? ''
  }
}

/** Turns "23,456.7" into 23456. */
const whole = (value: Loose) => parseInt(asText(value).replaceAll(',', ''), 10)
const inTenThousands = (amount: number) => `${(amount / 10_000).toFixed(2)}万元`

function income(value: Loose): string {
  const amount = whole(value)
  if (isNaN(amount)) return unknown
  return amount > 10_000 ? inTenThousands(amount) : `${amount}元`
}

function average(fromHospital: Loose, sum: Loose, count: Loose) {
  if (asText(fromHospital)) return `${fromHospital}元`
  const amount = whole(sum) / whole(count)
  if (!isFinite(amount)) return unknown
  return amount > 10_000 ? inTenThousands(amount) : `${amount.toFixed(2)}元`
}

export const workloadOf = (row: WorkloadRow) => ({
  MenZhenRS: row.MenZhenRS ?? unknown,
  ZhuYuanRS: row.ZhuYuanRS ?? unknown,
  ShouShuLS: row.ShouShuLS ?? unknown,
  MenZhenSR: income(row.MenZhenSR),
  ZhuYuanSR: income(row.ZhuYuanSR),
  MenZhenJCSR: average(row.MenZhenJCSR, row.MenZhenSR, row.MenZhenRS),
  ZhuYuanJCSR: average(row.ZhuYuanJCSR, row.ZhuYuanSR, row.ZhuYuanRS)
})

/** How full each of five stars is, from 0 to 1; none without a rating. */
export function stars(rating: Loose): number[] {
  const value = parseFloat(asText(rating))
  return isNaN(value) ? [] : [0, 1, 2, 3, 4].map(before => Math.min(1, Math.max(0, value - before)))
}

const key = 'YongHuGRXX'
export const keepCard = (card: ProfileCard) => storage.set(key, JSON.stringify(card))
export const storedCard = (): ProfileCard | undefined => JSON.parse(storage.get(key) || 'null') ?? undefined

import { asNumber, asText, is, type Loose } from '@/script/loose'
import type { SelfReport } from '@/script/rows/clinic'

const withUnit = (value: Loose, unit: string) => (value && asNumber(value) !== 0 ? value + unit : '')

/** "120/80"; a dash for the one that was not given. */
export function checkXueYa({ ShouSuoYa, ShuZhangYa }: SelfReport): string {
  const sides = [ShouSuoYa, ShuZhangYa].map(side => parseInt(asText(side)) || '')
  return sides.some(Boolean) ? sides.map(side => side || '-').join('/') : ''
}

/** Marriage and children, with their numbers: "已生育(2男1女)". */
export function setHunYuS({ HunYuShi, NanHai, NvHai }: SelfReport): string {
  if (is(NanHai, '') || is(NvHai, '')) return asText(HunYuShi)
  const children = (is(NanHai, 0) ? '' : `${NanHai}男`) + (is(NvHai, 0) ? '' : `${NvHai}女`)
  return asText(HunYuShi).replace('已生育', word => `${word}(${children || '无'})`)
}

export const measurements = (report: SelfReport) => [
  ['体重:', withUnit(report.TiZhong, '公斤')],
  ['呼吸:', withUnit(report.HuXi, '次/分')],
  ['血压:', checkXueYa(report)],
  ['体温:', withUnit(report.TiWen, '℃')],
  ['心率:', withUnit(report.XinLv, '次/分')],
  ['指脉氧饱和度:', withUnit(report.ZhiMaiYang, '%')]
]

import { asNumber, asText, is, type Loose } from '@/script/loose'
import type { SelfReport } from '@/script/rows/clinic'

const withUnit = (value: Loose, unit: string) => (value && asNumber(value) !== 0 ? value + unit : '')

/** The blood pressure as "120/80", with a dash for a missing value. */
export function checkXueYa({ ShouSuoYa, ShuZhangYa }: SelfReport): string {
  const sides = [ShouSuoYa, ShuZhangYa].map(side => parseInt(asText(side)) || '')
  return sides.some(Boolean) ? sides.map(side => side || '-').join('/') : ''
}

/** "2男1女" */
export function childrenText(sons: Loose, daughters: Loose): string {
  if (is(sons, '', 0) && is(sons, daughters)) return '无'
  const counted = (count: Loose, word: string) => (is(count, '', 0) ? '' : `${count}${word}`)
  return counted(sons, '男') + counted(daughters, '女')
}

/** Pregnant, planning to be, or breastfeeding. Many drugs are unsafe then. */
export const mayBePregnant = ({ HunYuShi }: SelfReport) =>
  /(^|[^未])(怀孕|备孕|妊娠|哺乳)/.test(asText(HunYuShi))

/** Marriage and children, with their numbers: "已生育(2男1女)". */
export function setHunYuS({ HunYuShi, NanHai, NvHai }: SelfReport): string {
  if (is('', NanHai, NvHai)) return asText(HunYuShi)
  return asText(HunYuShi).replace('已生育', word => `${word}(${childrenText(NanHai, NvHai)})`)
}

export const measurements = (report: SelfReport) => [
  ['体重:', withUnit(report.TiZhong, '公斤')],
  ['呼吸:', withUnit(report.HuXi, '次/分')],
  ['血压:', checkXueYa(report)],
  ['体温:', withUnit(report.TiWen, '℃')],
  ['心率:', withUnit(report.XinLv, '次/分')],
  ['指脉氧饱和度:', withUnit(report.ZhiMaiYang, '%')]
]

import { cardsOf } from '@/kit/orders/record'
import type { Section } from '@/kit/visit/visitSections'
import { asText } from '@/script/loose'
import type { OrdersSectionRecord } from '@/script/rows/ordering'
import type { Diagnosis, PrescriptionRecord } from '@/script/rows/visit'
import { certaintyOf } from '../../parts/diagnoses'
import { joined, usageText, validLines, withUnit } from '../../parts/prescription'
import { vitalSigns } from '../../parts/vitalSigns'
import { isSame } from './merge'

const labels: Record<string, string> = {
  ZhuSu: '主诉',
  ...Object.fromEntries(vitalSigns.map(({ field, title }) => [field, title])),
  JiWangShi: '既往病史',
  HunYuShi: '婚育史',
  NanHai: '儿子',
  NvHai: '女儿',
  GuoMinShi: '过敏史',
  JiaZuShi: '家族史',
  XianBingShi: '现病史',
  TiZheng: '体征',
  ZhengXing: '证型',
  ChuLiYJ: '处理意见'
}

const entries = {
  A: (list: Diagnosis[]) => list.map(one => joined(one.ZhenDuanMC, certaintyOf(one), one.ZhenDuanSM)),
  M: (list: PrescriptionRecord[]) =>
    list.flatMap(one => [
      ...validLines(one).map(line => {
        const quantity = withUnit(line.ShuLiang, line.BaoZhuangDW)
        return `${asText(line.YaoPinMC)} ${joined(usageText(line), quantity)}`
      }),
      withUnit(one.ZhongYaoTS, '贴')
    ]),
  E: (orders: OrdersSectionRecord) =>
    cardsOf(orders).flatMap(({ items }) => items.map(item => asText(item.XiangMuMC || item.YiLiaoMC)))
}

const differing = (one: any, other: any) =>
  Object.keys(labels)
    .filter(field => !isSame(one[field], other[field]))
    .map(field => `${labels[field]}：${asText(one[field]) || '未填'}`)

/** A section for the doctor to compare with another version of it. */
export function wordsOf(name: Section, section: any, other: any): string {
  const words = name in entries ? entries[name as keyof typeof entries](section) : differing(section, other)
  return words.filter(Boolean).join('；') || '无'
}

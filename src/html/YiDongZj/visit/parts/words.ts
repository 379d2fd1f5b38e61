import { cardsOf } from '@/kit/orders/record'
import type { Section } from '@/kit/visit/visitSections'
import type { OrderItem } from '@/kit/orders/items'
import { asText, is } from '@/script/loose'
import type { OrdersSectionRecord } from '@/script/rows/ordering'
import type { Diagnosis, PrescriptionRecord } from '@/script/rows/visit'
import { certaintyOf } from '../../parts/diagnoses'
import { dosesText, isVoid, joined, usageText, validLines, withUnit } from '../../parts/prescription'
import { isSame, titles } from './compare'

const ordered = (item: OrderItem) =>
  joined(
    item.XiangMuMC || item.YiLiaoMC,
    item.BuWeiMC,
    item.FangXiangMCXZ,
    item.YangBenLXMC,
    is(item.ShuLiang, '', 1) ? '' : `数量${item.ShuLiang}`,
    is(item.ZiFuBL, 0) ? '自费' : '',
    is(item.ShiFouJZ, 1) ? '急诊' : ''
  )

/** All that may differ has to show, or there is nothing to choose by. */
const entries: Partial<Record<Section, (section: any) => string[]>> = {
  A: (list: Diagnosis[]) => list.map(one => joined(one.ZhenDuanMC, certaintyOf(one), one.ZhenDuanSM)),
  M: (list: PrescriptionRecord[]) =>
    list
      .filter(one => !isVoid(one))
      .flatMap(one => [
        ...validLines(one).map(line => {
          const quantity = withUnit(line.ShuLiang, line.BaoZhuangDW)
          return `${asText(line.YaoPinMC)} ${joined(usageText(line), quantity, line.YongYaoSM)}`
        }),
        joined(dosesText(one), one.ChuFangLBMC)
      ]),
  E: (orders: OrdersSectionRecord) =>
    cardsOf(orders).flatMap(({ kind, items, order }) => [
      ...items.map(ordered),
      ...(kind === 'exam' ? [is(order.JiaoPianF, 0) ? '不收胶片费' : '', asText(order.BingShiSM)] : [])
    ])
}

const differing = (one: any, other: any) =>
  Object.keys(titles)
    .filter(field => !isSame(one[field], other[field]))
    .map(field => `${titles[field]}：${asText(one[field]) || '未填'}`)

const countOf = (words: string[], word: string) => words.filter(one => one === word).length

/** What the other version doesn't say, or not as often. */
const beyond = (words: string[], others: string[]) =>
  words.filter((word, at) => countOf(words.slice(0, at + 1), word) > countOf(others, word))

/** Among twenty drugs that are the same, nobody finds the one whose dose differs. */
function apart(words: string[], others: string[]): string[] {
  const own = beyond(words, others)
  // Where only their order or groups differ, all are told.
  const isAll = own.length === words.length || !(own.length + beyond(others, words).length)
  return isAll ? words : [own.join('；') || '无', '其余相同']
}

/** A section for the doctor to compare with another version of it. */
export function wordsOf(name: Section, section: any, other: any): string {
  const tell = (one: any) => entries[name]!(one).filter(Boolean)
  const words = entries[name] ? apart(tell(section), tell(other)) : differing(section, other)
  return words.join('；') || '无'
}

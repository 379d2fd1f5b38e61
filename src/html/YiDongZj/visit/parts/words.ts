import { cardsOf } from '@/kit/orders/record'
import type { Section } from '@/kit/visit/visitSections'
import type { OrderItem } from '@/kit/orders/items'
import { asText, is } from '@/script/loose'
import type { ClinicVisitRecord, Fields } from '@/script/rows/visit'
import { certaintyOf } from '../../parts/diagnoses'
import {
  dosesText,
  isHerbal,
  joined,
  parentOf,
  usageText,
  validLines,
  withUnit
} from '../../parts/prescription'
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
const entries: { [S in Section]?: (section: ClinicVisitRecord[S]) => string[] } = {
  A: list => list.map(one => joined(one.ZhenDuanMC, certaintyOf(one), one.ZhenDuanSM)),
  M: list =>
    list
      .filter(one => validLines(one).length)
      .flatMap(one => [
        ...validLines(one).map((line, at, lines) => {
          const parent = isHerbal(one) ? undefined : parentOf(lines, at)
          const usage = joined(
            usageText(line),
            // Bags often have the same solvent.
            parent && `与${asText(parent.YaoPinMC)}${withUnit(parent.YiCiJL, parent.YiCiJLDW)}同组`,
            is(line.ZhuSheCS, '', 0) ? '' : `注射${line.ZhuSheCS}`,
            withUnit(line.ShuLiang, line.BaoZhuangDW),
            line.YongYaoSM,
            is(one.ChuFangLB, 1) ? '' : one.ChuFangLBMC
          )
          return `${asText(line.YaoPinMC)}${asText(line.YaoPinGG)} ${usage}`
        }),
        dosesText(one)
      ]),
  E: orders =>
    cardsOf(orders).flatMap(({ kind, items, order }) => [
      ...items.map(ordered),
      ...(kind === 'exam' ? [is(order.JiaoPianF, 0) ? '不收胶片费' : '', asText(order.BingShiSM)] : [])
    ])
}

const differing = (one: Fields<string>, other: Fields<string>) =>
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
  return isAll ? words : [own.join('；') || '无此项', '其余相同']
}

function told<S extends Section>(name: S, section: ClinicVisitRecord[S], other: ClinicVisitRecord[S]) {
  const tell = entries[name]
  if (!tell) return differing(section as Fields<string>, other as Fields<string>)
  const words = tell(section).filter(Boolean)
  // The first diagnosis is the main one: which it is shows only among all.
  return name === 'A' ? words : apart(words, tell(other).filter(Boolean))
}

/** A section for the doctor to compare with another version of it. */
export const wordsOf = <S extends Section>(
  name: S,
  section: ClinicVisitRecord[S],
  other: ClinicVisitRecord[S]
) => told(name, section, other).join('；') || '无'

/** What has come into a section since it was as `before`, and what has gone. */
export function newsOf<S extends Section>(
  name: S,
  section: ClinicVisitRecord[S],
  before: ClinicVisitRecord[S]
): string {
  const tell = entries[name]
  if (!tell) return differing(section as Fields<string>, before as Fields<string>).join('；')
  const [words, others] = [section, before].map(one => tell(one).filter(Boolean))
  const [come, gone] = [beyond(words, others), beyond(others, words)].map(list => list.join('；'))
  return [come && `新增：${come}`, gone && `已去掉：${gone}`].filter(Boolean).join('\n')
}

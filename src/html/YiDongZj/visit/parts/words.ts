import { cardsOf } from '@/kit/orders/record'
import type { Section } from '@/kit/visit/visitSections'
import type { OrderItem } from '@/kit/orders/items'
import { asText, is } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { ClinicVisitRecord, Fields, PrescriptionItem } from '@/script/rows/visit'
import { certaintyOf } from '../../parts/diagnoses'
import {
  dosesText,
  isHerbal,
  isVoid,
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

const namesOf = (line: PrescriptionItem) => [
  `${asText(line.YaoPinMC)}${withUnit(line.YiCiJL, line.YiCiJLDW)}`,
  asText(line.YaoPinMC)
]

/**
 * What a drug is given with: the solvent, and of the rest what is `known`, as bags often have the same solvent. Another
 * drug that comes, goes or changes is told by itself.
 */
function mixtureText(lines: PrescriptionItem[], at: number, known: string[]): string {
  const parent = parentOf(lines, at)
  if (!parent) return ''
  const others = lines.filter(
    (line, other) => other !== at && line !== parent && is(line.ChuFangZH, parent.ChuFangZH)
  )
  const names = others.flatMap(line => namesOf(line).find(name => known.includes(name)) ?? [])
  return `与${[namesOf(parent)[0], ...names.toSorted()].join('、')}同组`
}

type Words<S extends Section> = (section: ClinicVisitRecord[S], other?: ClinicVisitRecord[S]) => string[]

/** All that may differ from the `other` version has to show. */
const entries: { [S in Section]?: Words<S> } = {
  A: list =>
    list.filter(one => !isVoid(one)).map(one => joined(one.ZhenDuanMC, certaintyOf(one), one.ZhenDuanSM)),
  M: (list, other = []) => {
    const known = other.flatMap(validLines).flatMap(namesOf)
    return list
      .filter(one => validLines(one).length)
      .flatMap(one => [
        ...validLines(one).map((line, at, lines) => {
          const usage = joined(
            usageText(line),
            isHerbal(one) ? '' : mixtureText(lines, at, known),
            is(line.ZhuSheCS, '', 0) ? '' : `注射${line.ZhuSheCS}`,
            withUnit(line.ShuLiang, line.BaoZhuangDW),
            line.YongYaoSM,
            is(one.ChuFangLB, 1) ? '' : one.ChuFangLBMC
          )
          return [line.YaoPinMC, line.YaoPinGG, usage].map(asText).filter(Boolean).join(' ')
        }),
        dosesText(one) && `处方贴数 ${dosesText(one)}`
      ])
  },
  E: orders =>
    cardsOf(orders).flatMap(({ kind, items, order }) => [
      ...items.map(ordered),
      ...(kind === 'exam'
        ? [is(order.JiaoPianF, 0) ? '不收胶片费' : '', order.BingShiSM ? `病史说明 ${order.BingShiSM}` : '']
        : [])
    ])
}

const differing = (one: Fields<string>, other: Fields<string>) =>
  Object.keys(titles)
    .filter(field => !isSame(one[field], other[field]))
    .map(field => {
      const former = asText(other[field])
      return `${titles[field]}：${asText(one[field]) || '未填'}${former && `（原为${former}）`}`
    })

const countOf = (words: string[], word: string) => words.filter(one => one === word).length

/** What the other version doesn't say, or not as often. */
export const beyond = (words: string[], others: string[]) =>
  words.filter((word, at) => countOf(words.slice(0, at + 1), word) > countOf(others, word))

export const wordsOf = <S extends Section>(name: S, ...versions: Parameters<Words<S>>) =>
  entries[name]?.(...versions).filter(Boolean) ?? []

/** The names of all that is prescribed and ordered. */
export const orderNames = {
  M: ({ M }: ClinicVisitRecord) => M.flatMap(validLines).map(line => asText(line.YaoPinMC)),
  E: ({ E }: ClinicVisitRecord) =>
    cardsOf(E).flatMap(({ items }) => items.map(item => asText(item.XiangMuMC || item.YiLiaoMC)))
}

/** What has come into a section since it was as `before`, and what has gone. */
export function newsOf<S extends Section>(
  name: S,
  section: ClinicVisitRecord[S],
  before: ClinicVisitRecord[S]
): string {
  if (!entries[name]) return differing(section as Fields<string>, before as Fields<string>).join('；')
  const [words, others] = [wordsOf(name, section, before), wordsOf(name, before, section)]
  const gone = beyond(others, words)
  const come = beyond(words, others).map(word => {
    const [drug, ...usage] = word.split(' ')
    const at = usage.length ? gone.findIndex(one => one.startsWith(`${drug} `)) : -1
    if (at < 0) return `新增：${word}`
    const former = gone.splice(at, 1)[0].split(' ').slice(1)
    return `${word}（原为${former.filter(one => !usage.includes(one)).join(' ')}）`
  })
  const isOther = name === 'A' && words[0] !== others[0] && words.includes(others[0])
  const main = isOther ? [`主要诊断：${words[0]}（原为${others[0]}）`] : []
  return [...main, ...come, ...gone.map(word => `已去掉：${word}`)].join('\n')
}

/** What the hospital has changed in a visit, and what it may have stopped. */
export interface News {
  name: Section
  text: string
  isInDoubt?: true
}

export function tellNews(news: News[]): void {
  const changed = news.filter(one => !one.isInDoubt).map(({ name }) => name)
  const names = changed.length ? `${[...new Set(changed)].join('、')} 在医院已有更新，` : ''
  // What is ordered comes first.
  const texts = news.map(({ text }) => text).toReversed()
  M_alert([`${names}请核对后再完成就诊`, ...texts].join('\n'))
}

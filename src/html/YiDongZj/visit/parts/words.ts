import { cardsOf } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import type { Section } from '@/kit/visit/visitSections'
import type { OrderItem } from '@/kit/orders/items'
import { asText, is } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { ClinicVisitRecord, Fields, PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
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

/** All that may differ has to show. */
const entries: { [S in Section]?: (section: ClinicVisitRecord[S]) => string[] } = {
  A: list =>
    list.filter(one => !isVoid(one)).map(one => joined(one.ZhenDuanMC, certaintyOf(one), one.ZhenDuanSM)),
  M: list =>
    list
      .filter(one => validLines(one).length)
      .flatMap(one => [
        dosesText(one) && `处方贴数 ${dosesText(one)}`,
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
          return [line.YaoPinMC, line.YaoPinGG, usage].map(asText).filter(Boolean).join(' ')
        })
      ]),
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

export const wordsOf = <S extends Section>(name: S, section: ClinicVisitRecord[S]) =>
  entries[name]?.(section).filter(Boolean) ?? []

const paidFor: typeof entries = {
  M: list => wordsOf('M', list.filter(isCharged)),
  E: orders => cardsOf(orders).flatMap(({ items }) => items.filter(isCharged).map(ordered))
}

/** The names of all that is prescribed and ordered. */
export const orderNames = {
  M: ({ M }: ClinicVisitRecord) => M.flatMap(validLines).map(line => asText(line.YaoPinMC)),
  E: ({ E }: ClinicVisitRecord) =>
    cardsOf(E).flatMap(({ items }) => items.map(item => asText(item.XiangMuMC || item.YiLiaoMC)))
}

/** From the shortest to the most exact. */
function namesOf(line: PrescriptionItem): string[] {
  const name = asText(line.YaoPinMC)
  const dose = `${name}${withUnit(line.YiCiJL, line.YiCiJLDW)}`
  return [name, dose, joined(dose, line.GeiYaoFSMC, line.PinCiMC, line.YongYaoSM)]
}

/**
 * What is given together, in a line for each bag: many have the same solvent. Each drug is named as exactly as the `other`
 * version knows it, since what has changed by itself is told by itself.
 */
function bagsIn(list: PrescriptionRecord[], other: PrescriptionRecord[]): string[] {
  const known = other.flatMap(validLines).flatMap(namesOf)
  const nameOf = (names: string[]) => names.findLast(name => known.includes(name)) ?? names[0]
  return list
    .filter(one => !isHerbal(one))
    .map(validLines)
    .flatMap(lines =>
      lines
        .filter(line => is(line.MWeiZhi, 1))
        .map(parent => {
          const rest = lines.filter(line => line !== parent && is(line.ChuFangZH, parent.ChuFangZH))
          const names = rest.map(line => nameOf(namesOf(line).slice(0, 2))).toSorted()
          return `现为同组：${[nameOf(namesOf(parent)), ...names].join('、')}`
        })
    )
}

/** "每次1/2片/口服" has two. */
const partsOf = (usage: string) => usage.split(/ |(?<!\d)\/|\/(?!\d)/)

/**
 * What has come into a section since it was as `before` on the phone, and what has gone. What the hospital has as the phone
 * last `read` it there hasn't changed: it is the phone's own change that doesn't count.
 */
export function newsOf<S extends Section>(
  name: S,
  section: ClinicVisitRecord[S],
  before: ClinicVisitRecord[S],
  read = before
): string {
  if (!entries[name]) return differing(section as Fields<string>, before as Fields<string>).join('；')
  const [words, others, known] = [section, before, read].map(one => wordsOf(name, one))
  const [now, then] = [section, before] as PrescriptionRecord[][]
  const bags = name === 'M' ? beyond(bagsIn(now, then), bagsIn(then, now)) : []
  const changed = beyond(words, known)
  const [paid, paidBefore] = [section, read].map(one => paidFor[name]?.(one) ?? [])
  const charged = beyond(paid, paidBefore)
  const gone = beyond(others, words)
  const written = beyond(others, known)
  const come = beyond(words, others).map(word => {
    const reason = charged.includes(word) ? '已收费，' : ''
    const isNews = changed.includes(word)
    const [added, was] = isNews ? ['新增', '原为'] : [`${reason}未能去掉`, `${reason}未能改为`]
    const [drug, ...usage] = word.split(' ')
    const alike = usage.length ? gone.filter(one => one.startsWith(`${drug} `)) : []
    // What the hospital has kept can only have been meant to become what the doctor has written.
    const match = alike.find(one => written.includes(one) !== isNews) ?? (isNews ? alike[0] : undefined)
    if (!match) return `${added}：${word}`
    const former = gone.splice(gone.indexOf(match), 1)[0].slice(drug.length + 1)
    const lost = partsOf(former).filter(part => !partsOf(word).includes(part))
    return `${word}（${was}${lost.join('/') || former}）`
  })
  const isOther = name === 'A' && words[0] !== others[0] && words.includes(others[0])
  const main = isOther ? [`主要诊断：${words[0]}（原为${others[0]}）`] : []
  const isKnown = (word: string) => known.some(one => partsOf(one)[0] === partsOf(word)[0])
  const left = gone.map(word => `${isKnown(word) ? '已去掉' : '未能加入'}：${word}`)
  return [...main, ...come, ...bags, ...left].join('\n')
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
  // What is ordered comes first, after an allergy.
  const texts = news.map(({ text }) => text).toReversed()
  M_alert([`${names}请核对后再完成就诊`, ...texts].join('\n'))
}

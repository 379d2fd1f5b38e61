import { cardsOf } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import type { Section } from '@/kit/visit/visitSections'
import type { OrderItem } from '@/kit/orders/items'
import { asText, is, type Loose } from '@/script/loose'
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
import { isSame, titles, unmatched } from './compare'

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

/** An entry of a section as it is told. */
interface Line {
  name: Loose
  word: string
  isPaid?: boolean
  prescription?: Loose
  /** What is given in a solvent. */
  drugs?: Loose[]
}

function linesOfPrescription(one: PrescriptionRecord): Line[] {
  const lines = validLines(one)
  const common = { prescription: one.ChuFangID, isPaid: isCharged(one) }
  const doses = lines.length ? dosesText(one) : ''
  const parents = isHerbal(one) ? [] : lines.map((_, at) => parentOf(lines, at))
  return [
    { ...common, name: '处方贴数', word: doses && `处方贴数 ${doses}` },
    ...lines.map((line, at) => {
      const parent = parents[at]
      const usage = joined(
        usageText(line),
        // Bags often have the same solvent.
        parent && `与${asText(parent.YaoPinMC)}${withUnit(parent.YiCiJL, parent.YiCiJLDW)}同组`,
        is(line.ZhuSheCS, '', 0) ? '' : `注射${line.ZhuSheCS}次`,
        withUnit(line.ShuLiang, line.BaoZhuangDW),
        line.YongYaoSM,
        is(one.ChuFangLB, 1) ? '' : one.ChuFangLBMC
      )
      return {
        ...common,
        name: line.YaoPinMC,
        word: [line.YaoPinMC, line.YaoPinGG, usage].map(asText).filter(Boolean).join(' '),
        drugs: lines.filter((_, other) => parents[other] === line).map(drug => drug.YaoPinMC)
      }
    })
  ]
}

/** All that may differ has to show. */
const entries: { [S in Section]?: (section: ClinicVisitRecord[S]) => Line[] } = {
  A: list =>
    list
      .filter(one => !isVoid(one))
      .map(one => ({
        name: one.ZhenDuanMC,
        word: joined(one.ZhenDuanMC, certaintyOf(one), one.ZhenDuanSM)
      })),
  M: list => list.flatMap(linesOfPrescription),
  E: orders =>
    cardsOf(orders).flatMap(({ kind, items, order }) => [
      ...items.map(item => ({
        name: item.XiangMuMC || item.YiLiaoMC,
        word: ordered(item),
        isPaid: isCharged(item)
      })),
      ...(kind === 'exam'
        ? [
            { name: '胶片费', word: is(order.JiaoPianF, 0) ? '不收胶片费' : '' },
            { name: '病史说明', word: order.BingShiSM ? `病史说明 ${order.BingShiSM}` : '' }
          ]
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

/** What the other version doesn't say, or not as often. */
export const beyond = (words: string[], others: string[]) =>
  unmatched(words, [...others], (word, other) => word === other)

const linesOf = <S extends Section>(name: S, section: ClinicVisitRecord[S]) =>
  entries[name]?.(section).filter(({ word }) => word) ?? []

export const wordsOf = <S extends Section>(name: S, section: ClinicVisitRecord[S]) =>
  linesOf(name, section).map(({ word }) => word)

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
const partsOf = (usage: string): string[] => usage.match(/(\d\/(?=\d)|[^ /])+/g) ?? []

const isSameWord = (one: Line, other: Line) => one.word === other.word
const isSamePrescription = (one: Line, other: Line) => is(one.prescription, other.prescription)
/** Many bags have the same solvent. */
const isSameBag = (one: Line, other: Line) =>
  !one.drugs?.length || !other.drugs?.length || one.drugs.some(drug => other.drugs!.includes(drug))
const isBeside = (one: Line, other: Line) => isSamePrescription(one, other) && isSameBag(one, other)

/** What the other version lacks, or has less often. What has only gone to another prescription is still there. */
function lacking(lines: Line[], others: Line[], isStill = isSameWord): Line[] {
  const rest = [...others]
  const left = unmatched(lines, rest, (line, one) => isSameWord(line, one) && isBeside(line, one))
  return unmatched(left, rest, isStill)
}

/** What wasn't there when the phone last read the section. A save may have numbered the prescriptions since. */
function newIn(lines: Line[], known: Line[]): Line[] {
  const isFound = (one: Line) =>
    !is(one.prescription, '', 0) && lines.some(line => isSamePrescription(line, one))
  return lacking(lines, known, (line, one) => isSameWord(line, one) && isSameBag(line, one) && !isFound(one))
}

function otherMain([first, ...rest]: Line[], [main]: Line[]): string[] {
  const isOther = main && first?.word !== main.word && rest.some(one => one.name === main.name)
  return isOther ? [`主要诊断：${first.word}（原为${main.word}）`] : []
}

/**
 * What has come into a section since it was as `shown` on the phone, and what has gone. What the hospital has as the phone
 * last `read` it there hasn't changed: it is the phone's own change that doesn't count.
 */
export function newsOf<S extends Section>(
  name: S,
  section: ClinicVisitRecord[S],
  shown: ClinicVisitRecord[S],
  read = shown
): string {
  if (!entries[name]) return differing(section as Fields<string>, shown as Fields<string>).join('；')
  const [lines, others, known] = [section, shown, read].map(one => linesOf(name, one))
  const [now, then] = [section, shown] as PrescriptionRecord[][]
  const bags = name === 'M' ? beyond(bagsIn(now, then), bagsIn(then, now)) : []
  const [gone, stopped] = [others, known].map(list => lacking(list, lines))
  const fresh = [lines, others].flatMap(list => newIn(list, known))

  const come = lacking(lines, others).map(line => {
    const { word, isPaid, drugs } = line
    const isAlike = (one: Line) => one.name === line.name
    const isHere = (one: Line) => isAlike(one) && isBeside(one, line)
    const differenceTo = (one: Line) =>
      partsOf(one.word)
        .filter(part => !partsOf(word).includes(part))
        .join('/') || one.word

    const isKept = !fresh.includes(line)
    const reason = isKept && isPaid ? '已收费，' : ''
    const alike = [...gone.filter(isHere), ...(drugs?.length ? [] : gone.filter(isAlike))]
    // What the hospital has kept can only have been meant to become what the doctor has written.
    const former = alike.find(one => fresh.includes(one) === isKept) ?? (isKept ? undefined : alike[0])
    if (former) {
      gone.splice(gone.indexOf(former), 1)
      return `${word}（${reason}${isKept ? '未能改为' : '原为'}${differenceTo(former)}）`
    }
    if (isKept) return `${reason}未能去掉：${word}`
    const changed = stopped.find(isHere)
    if (!changed) return `新增：${word}`
    return `${others.some(isHere) ? '' : '未能去掉：'}${word}（原为${differenceTo(changed)}）`
  })

  const hasStood = (line: Line) => known.some(one => one.name === line.name && isSamePrescription(one, line))
  return [
    ...(name === 'A' ? otherMain(lines, others) : []),
    ...come,
    ...bags,
    ...gone.map(line => `${hasStood(line) ? '已去掉' : '未能加入'}：${line.word}`)
  ].join('\n')
}

/** What the hospital has changed in a visit, and what it may have stopped. */
export interface News {
  name: Section
  text: string
  isInDoubt?: true
}

export function tellNews(news: News[]): void {
  const changed = news.filter(one => !one.isInDoubt).map(({ name }) => name)
  const names = changed.length ? `${[...new Set(changed)].join('、')} 已在别处更新，` : ''
  // What is ordered comes first, after an allergy.
  const texts = news.map(({ text }) => text).toReversed()
  M_alert([`${names}请核对后再完成就诊`, ...texts].join('\n'))
}

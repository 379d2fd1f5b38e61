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

const itemText = (item: OrderItem) =>
  joined(
    item.XiangMuMC || item.YiLiaoMC,
    item.BuWeiMC,
    item.FangXiangMCXZ,
    item.YangBenLXMC,
    is(item.ShuLiang, '', 1) ? '' : `数量${item.ShuLiang}`,
    is(item.ZiFuBL, 0) ? '自费' : '',
    is(item.ShiFouJZ, 1) ? '急诊' : ''
  )

/** An entry of a section. `word` is how the doctor is told of it. */
interface Line {
  name: Loose
  word: string
  isPaid?: boolean
  prescription?: Loose
  /** For a solvent: the drugs that are given in it. */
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
        // The amount distinguishes infusions with the same solvent.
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

/** The lines that tell the doctor of changes in sections A, M and E. What alters no line isn't shown. */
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
        word: itemText(item),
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

const fieldChanges = (one: Fields<string>, other: Fields<string>) =>
  Object.keys(titles)
    .filter(field => !isSame(one[field], other[field]))
    .map(field => {
      const former = asText(other[field])
      return `${titles[field]}：${asText(one[field]) || '未填'}${former && `（原为${former}）`}`
    })

/** The `words` that `others` lacks, or has less often. */
export const unmatchedWords = (words: string[], others: string[]) =>
  unmatched(words, [...others], (word, other) => word === other)

const sectionLines = <S extends Section>(name: S, section: ClinicVisitRecord[S]) =>
  entries[name]?.(section).filter(({ word }) => word) ?? []

export const wordsOf = <S extends Section>(name: S, section: ClinicVisitRecord[S]) =>
  sectionLines(name, section).map(({ word }) => word)

export const orderNames = {
  M: ({ M }: ClinicVisitRecord) => M.flatMap(validLines).map(line => asText(line.YaoPinMC)),
  E: ({ E }: ClinicVisitRecord) =>
    cardsOf(E).flatMap(({ items }) => items.map(item => asText(item.XiangMuMC || item.YiLiaoMC)))
}

/** What a drug can be called, from the shortest to the most exact. */
function namesOf(line: PrescriptionItem): string[] {
  const name = asText(line.YaoPinMC)
  const dose = `${name}${withUnit(line.YiCiJL, line.YiCiJLDW)}`
  return [name, dose, joined(dose, line.GeiYaoFSMC, line.PinCiMC, line.YongYaoSM)]
}

/**
 * Says for each infusion which drugs are given together, because many have the same solvent. Drugs are named only as
 * exactly as in the `other` version: a change to a drug itself has its own line.
 */
function bagTexts(list: PrescriptionRecord[], other: PrescriptionRecord[]): string[] {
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

/** Splits at spaces and slashes, but not at the slash of a fraction: "每次1/2片/口服" has two parts. */
const partsOf = (usage: string): string[] => usage.match(/(\d\/(?=\d)|[^ /])+/g) ?? []

const isSameWord = (one: Line, other: Line) => one.word === other.word
const isSamePrescription = (one: Line, other: Line) => is(one.prescription, other.prescription)
/** Many bags have the same solvent. Two such lines are the same bag only if they have a drug in common. */
const isSameBag = (one: Line, other: Line) =>
  !one.drugs?.length || !other.drugs?.length || one.drugs.some(drug => other.drugs!.includes(drug))
const isSamePlace = (one: Line, other: Line) => isSamePrescription(one, other) && isSameBag(one, other)

/** The `lines` that `others` lacks, or has less often. Moving to another prescription doesn't count. */
function missingLines(lines: Line[], others: Line[], isStill = isSameWord): Line[] {
  const rest = [...others]
  const left = unmatched(lines, rest, (line, one) => isSameWord(line, one) && isSamePlace(line, one))
  return unmatched(left, rest, isStill)
}

/** The lines that weren't there when the phone last read the section. A new prescription number doesn't count. */
function newLines(lines: Line[], known: Line[]): Line[] {
  const isFound = (one: Line) =>
    !is(one.prescription, '', 0) && lines.some(line => isSamePrescription(line, one))
  return missingLines(
    lines,
    known,
    (line, one) => isSameWord(line, one) && isSameBag(line, one) && !isFound(one)
  )
}

function changedMainDiagnosis([first, ...rest]: Line[], [main]: Line[]): string[] {
  const isOther = main && first?.word !== main.word && rest.some(one => one.name === main.name)
  return isOther ? [`主要诊断：${first.word}（原为${main.word}）`] : []
}

/**
 * Says what a section has gained and lost, compared with what the phone has `shown`. Where the hospital still has
 * what the phone last `read` there, the text says instead that the phone's change was dropped.
 */
export function describeChanges<S extends Section>(
  name: S,
  section: ClinicVisitRecord[S],
  shown: ClinicVisitRecord[S],
  read = shown
): string {
  if (!entries[name]) return fieldChanges(section as Fields<string>, shown as Fields<string>).join('；')
  const [lines, others, known] = [section, shown, read].map(one => sectionLines(name, one))
  const [now, then] = [section, shown] as PrescriptionRecord[][]
  const bags = name === 'M' ? unmatchedWords(bagTexts(now, then), bagTexts(then, now)) : []
  const [gone, stopped] = [others, known].map(list => missingLines(list, lines))
  const fresh = [lines, others].flatMap(list => newLines(list, known))

  const gained = missingLines(lines, others).map(line => {
    const { word, isPaid, drugs } = line
    const isAlike = (one: Line) => one.name === line.name
    const isHere = (one: Line) => isAlike(one) && isSamePlace(one, line)
    const differenceTo = (one: Line) =>
      partsOf(one.word)
        .filter(part => !partsOf(word).includes(part))
        .join('/') || one.word

    const isKept = !fresh.includes(line)
    const reason = isKept && isPaid ? '已收费，' : ''
    const alike = [...gone.filter(isHere), ...(drugs?.length ? [] : gone.filter(isAlike))]
    // If the hospital has kept an entry, only something new from the doctor can have been meant to replace it.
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

  const wasAtHospital = (line: Line) =>
    known.some(one => one.name === line.name && isSamePrescription(one, line))
  return [
    ...(name === 'A' ? changedMainDiagnosis(lines, others) : []),
    ...gained,
    ...bags,
    ...gone.map(line => `${wasAtHospital(line) ? '已去掉' : '未能加入'}：${line.word}`)
  ].join('\n')
}

/** What the doctor has to check in a section before finishing the visit. */
export interface SectionChange {
  name: Section
  text: string
  /** Not a change: orders that the hospital may never have got, or may have cancelled. */
  isInDoubt?: true
}

export function alertChanges(news: SectionChange[]): void {
  const changed = news.filter(one => !one.isInDoubt).map(({ name }) => name)
  const names = changed.length ? `${[...new Set(changed)].join('、')} 已在别处更新，` : ''
  // Reversed, so that a new allergy comes first, and then the orders.
  const texts = news.map(({ text }) => text).toReversed()
  M_alert([`${names}请核对后再完成就诊`, ...texts].join('\n'))
}

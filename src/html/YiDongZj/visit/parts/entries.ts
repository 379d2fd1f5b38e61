import { cardsOf } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import type { Section } from '@/kit/visit/visitSections'
import type { OrderItem } from '@/kit/orders/items'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { ClinicVisitRecord, PrescriptionRecord } from '@/script/rows/visit'
import { certaintyOf } from '../../parts/diagnoses'
import { parentLineOf } from '../../parts/drugGroups'
import {
  herbalUsageText,
  isHerbal,
  isVoid,
  joinWithSlash,
  usageText,
  validLinesOf,
  withUnit
} from '../../parts/prescription'

const itemText = (item: OrderItem) =>
  joinWithSlash(
    item.XiangMuMC || item.YiLiaoMC,
    item.BuWeiMC,
    item.FangXiangMCXZ,
    item.YangBenLXMC,
    equals(item.ShuLiang, '', 1) ? '' : `数量${item.ShuLiang}`,
    equals(item.ZiFuBL, 0) ? '自费' : '',
    equals(item.ShiFouJZ, 1) ? '急诊' : ''
  )

/** An entry of a section. `text` is how the doctor is told of it. */
export interface SectionEntry {
  name: ServiceValue
  text: string
  isPaid?: boolean
  prescriptionId?: ServiceValue
  /** For a solvent: the drugs that are given in it. */
  drugNames?: ServiceValue[]
}

function entriesOfPrescription(prescription: PrescriptionRecord): SectionEntry[] {
  const lines = validLinesOf(prescription)
  const commonFields = { prescriptionId: prescription.ChuFangID, isPaid: isCharged(prescription) }
  const herbalUsage = lines.length ? herbalUsageText(prescription) : ''
  const parentLines = isHerbal(prescription) ? [] : lines.map((_, index) => parentLineOf(lines, index))
  return [
    { ...commonFields, name: '处方贴数', text: herbalUsage && `处方贴数 ${herbalUsage}` },
    ...lines.map((line, index) => {
      const parent = parentLines[index]
      const usage = joinWithSlash(
        usageText(line),
        // The amount distinguishes infusions with the same solvent.
        parent && `与${asText(parent.YaoPinMC)}${withUnit(parent.YiCiJL, parent.YiCiJLDW)}同组`,
        equals(line.ZhuSheCS, '', 0) ? '' : `注射${line.ZhuSheCS}次`,
        withUnit(line.ShuLiang, line.BaoZhuangDW),
        line.YongYaoSM,
        equals(prescription.ChuFangLB, 1) ? '' : prescription.ChuFangLBMC
      )
      return {
        ...commonFields,
        name: line.YaoPinMC,
        text: [line.YaoPinMC, line.YaoPinGG, usage].map(asText).filter(Boolean).join(' '),
        drugNames: lines
          .filter((_, otherIndex) => parentLines[otherIndex] === line)
          .map(drug => drug.YaoPinMC)
      }
    })
  ]
}

/** The lines that tell the doctor of changes in sections A, M and E. What alters no line isn't shown. */
const entryConverters: { [S in Section]?: (section: ClinicVisitRecord[S]) => SectionEntry[] } = {
  A: diagnoses =>
    diagnoses
      .filter(diagnosis => !isVoid(diagnosis))
      .map(diagnosis => ({
        name: diagnosis.ZhenDuanMC,
        text: joinWithSlash(diagnosis.ZhenDuanMC, certaintyOf(diagnosis), diagnosis.ZhenDuanSM)
      })),
  M: prescriptions => prescriptions.flatMap(entriesOfPrescription),
  E: orders =>
    cardsOf(orders).flatMap(({ kind, items, order }) => [
      ...items.map(item => ({
        name: item.XiangMuMC || item.YiLiaoMC,
        text: itemText(item),
        isPaid: isCharged(item)
      })),
      ...(kind === 'exam'
        ? [
            { name: '胶片费', text: equals(order.JiaoPianF, 0) ? '不收胶片费' : '' },
            { name: '病史说明', text: order.BingShiSM ? `病史说明 ${order.BingShiSM}` : '' }
          ]
        : [])
    ])
}

export const entriesOf = <S extends Section>(name: S, section: ClinicVisitRecord[S]) =>
  entryConverters[name]?.(section).filter(({ text }) => text) ?? []

export const entryTextsOf = <S extends Section>(name: S, section: ClinicVisitRecord[S]) =>
  entriesOf(name, section).map(({ text }) => text)

export const orderNamesIn = {
  M: ({ M }: ClinicVisitRecord) => M.flatMap(validLinesOf).map(line => asText(line.YaoPinMC)),
  E: ({ E }: ClinicVisitRecord) =>
    cardsOf(E).flatMap(({ items }) => items.map(item => asText(item.XiangMuMC || item.YiLiaoMC)))
}

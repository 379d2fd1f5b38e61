import type { UsageCodeRow, DiagnosisRow, DrugCatalogueRow } from '../../../src/script/rows/visit'
import { pinyinInitials } from '../../pinyin'
import { chineseDiagnoses, westernDiagnoses } from './data/diagnoses'
import { frequencies, herbs, makers, patentDrugs, routes, westernDrugs, type DrugFacts } from './data/drugs'

export interface Drug {
  kind: '西' | '成' | '中'
  row: DrugCatalogueRow
  mark?: DrugFacts[5]
  disease?: string
  syndromes?: string[]
}

/** Pinyin initials for searching. Some characters have another sound in the names of medicines. */
const searchCodeOf = (name: string) =>
  pinyinInitials(name.replace(/(?<=[党丹])参/, '身').replace('枳壳', '枳俏'))

const toIdentityFields = (id: number, name: string) => ({
  YaoPinID: String(id),
  YaoPinJGID: String(900000 + id),
  YaoPinMC: name,
  PinYinMa: searchCodeOf(name),
  YaoPinCD: String(101 + (id % makers.length)),
  ChanDiMC: makers[id % makers.length]
})

function toPackagedDrug(
  id: number,
  [name, [amount, unit], [count, smallestUnit, packageUnit], price, usage, mark]: DrugFacts
) {
  const [dose, route, frequency, days] = usage
  const isLiquid = unit === 'ml'
  const row: DrugCatalogueRow = {
    ...toIdentityFields(id, name),
    GuiGe:
      count === 1
        ? `${amount}${unit}/${packageUnit}`
        : `${amount}${unit}*${count}${smallestUnit}/${packageUnit}`,
    YaoPinJG: price,
    ZuiXiaoDW: smallestUnit,
    BaoZhuangDW: packageUnit,
    BaoZhuangLiang: count,
    TiJi: isLiquid ? amount : null,
    TiJiDW: isLiquid ? unit : null,
    ZhongLiang: isLiquid ? null : amount,
    ZhongLiangDW: isLiquid ? null : unit,
    PiShiBZ: mark === 'penicillin' ? '1' : '0',
    DanCiJL: dose,
    JiLiangDW: unit,
    GeiYaoFSID: Object.entries(routes.drug).find(([, text]) => text === route)![0],
    GeiYaoFS: route,
    PinCiID: frequency,
    PinCi: frequencies[frequency][0],
    PinLvCS: frequencies[frequency][1],
    ShiYongTS: days
  }
  return { row, mark }
}

const herbPackageFields = {
  GuiGe: '饮片',
  ZuiXiaoDW: '克',
  BaoZhuangDW: '克',
  BaoZhuangLiang: 1,
  PiShiBZ: '0'
}

export const drugs: Drug[] = [
  ...westernDrugs.map((facts, index): Drug => ({ kind: '西', ...toPackagedDrug(1001 + index, facts) })),
  ...patentDrugs.map(([facts, disease, ...syndromes], index): Drug => {
    return { kind: '成', ...toPackagedDrug(2001 + index, facts), disease, syndromes }
  }),
  ...herbs.map(([name, YaoPinJG], index): Drug => {
    return { kind: '中', row: { ...toIdentityFields(4001 + index, name), ...herbPackageFields, YaoPinJG } }
  })
]

export const findDrug = (id: unknown) => drugs.find(({ row }) => row.YaoPinID === String(id))

/** How many packages a prescription needs; undefined for an unknown frequency or a unit not used for the drug. */
export function packageCountFor(
  drug: DrugCatalogueRow,
  dose: number,
  unit: string,
  frequency: string,
  days: number
) {
  const unitsPerPackage = Number(drug.BaoZhuangLiang)
  const unitsPerDose = new Map([
    [drug.TiJiDW, dose / Number(drug.TiJi)],
    [drug.ZhongLiangDW, dose / Number(drug.ZhongLiang)],
    [drug.BaoZhuangDW, dose * unitsPerPackage],
    [drug.ZuiXiaoDW, dose]
  ]).get(unit)
  const packageCount =
    (Number(unitsPerDose) * Math.ceil(frequencies[frequency]?.[1] * days)) / unitsPerPackage
  return packageCount > 0 ? Math.ceil(packageCount - 1e-9) : undefined
}

export const toRouteRows = (namesByCode: Record<string, string>): UsageCodeRow[] =>
  Object.entries(namesByCode).map(([YingWenMC, name]) => ({
    YingWenMC,
    ZhongWenMC: name,
    PinYinMa: searchCodeOf(name)
  }))

const toDiagnosisRows = (icdCodes: Record<string, string>, ZhongXiYBZ: string, firstId: number) =>
  Object.entries(icdCodes).map(([ZhenDuanMC, ICD], index): DiagnosisRow => {
    return {
      ZhenDuanID: String(firstId + index),
      ZhenDuanMC,
      ICD,
      ZhongXiYBZ,
      PinYinMa: searchCodeOf(ZhenDuanMC)
    }
  })

export const diagnoses = [
  ...toDiagnosisRows(westernDiagnoses, '0', 3001),
  ...toDiagnosisRows(chineseDiagnoses, '1', 3501)
]

export const diagnosisNamed = (name: string) => diagnoses.find(row => row.ZhenDuanMC === name)!

import type { CodedRow, DiagnosisRow, DrugCatalogueRow } from '../../../src/script/rows/visit'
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
const searchCode = (name: string) =>
  pinyinInitials(name.replace(/(?<=[党丹])参/, '身').replace('枳壳', '枳俏'))

const identity = (id: number, name: string) => ({
  YaoPinID: String(id),
  YaoPinJGID: String(900000 + id),
  YaoPinMC: name,
  PinYinMa: searchCode(name),
  YaoPinCD: String(101 + (id % makers.length)),
  ChanDiMC: makers[id % makers.length]
})

function packaged(
  id: number,
  [name, [amount, unit], [count, smallest, pack], price, usage, mark]: DrugFacts
) {
  const [dose, route, frequency, days] = usage
  const isLiquid = unit === 'ml'
  const row: DrugCatalogueRow = {
    ...identity(id, name),
    GuiGe: count === 1 ? `${amount}${unit}/${pack}` : `${amount}${unit}*${count}${smallest}/${pack}`,
    YaoPinJG: price,
    ZuiXiaoDW: smallest,
    BaoZhuangDW: pack,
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

const byTheGram = { GuiGe: '饮片', ZuiXiaoDW: '克', BaoZhuangDW: '克', BaoZhuangLiang: 1, PiShiBZ: '0' }

export const drugs: Drug[] = [
  ...westernDrugs.map((facts, at): Drug => ({ kind: '西', ...packaged(1001 + at, facts) })),
  ...patentDrugs.map(([facts, disease, ...syndromes], at): Drug => {
    return { kind: '成', ...packaged(2001 + at, facts), disease, syndromes }
  }),
  ...herbs.map(([name, YaoPinJG], at): Drug => {
    return { kind: '中', row: { ...identity(4001 + at, name), ...byTheGram, YaoPinJG } }
  })
]

export const drugOf = (id: unknown) => drugs.find(({ row }) => row.YaoPinID === String(id))

/** How many packages a prescription needs; undefined for an unknown frequency or a unit not used for the drug. */
export function packagesFor(
  drug: DrugCatalogueRow,
  dose: number,
  unit: string,
  frequency: string,
  days: number
) {
  const inPackage = Number(drug.BaoZhuangLiang)
  const smallestUnits = new Map([
    [drug.TiJiDW, dose / Number(drug.TiJi)],
    [drug.ZhongLiangDW, dose / Number(drug.ZhongLiang)],
    [drug.BaoZhuangDW, dose * inPackage],
    [drug.ZuiXiaoDW, dose]
  ]).get(unit)
  const packages = (Number(smallestUnits) * Math.ceil(frequencies[frequency]?.[1] * days)) / inPackage
  return packages > 0 ? Math.ceil(packages - 1e-9) : undefined
}

export const routeRows = (names: Record<string, string>): CodedRow[] =>
  Object.entries(names).map(([YingWenMC, name]) => ({
    YingWenMC,
    ZhongWenMC: name,
    PinYinMa: searchCode(name)
  }))

const diagnosisRows = (codes: Record<string, string>, ZhongXiYBZ: string, firstId: number) =>
  Object.entries(codes).map(([ZhenDuanMC, ICD], at): DiagnosisRow => {
    return { ZhenDuanID: String(firstId + at), ZhenDuanMC, ICD, ZhongXiYBZ, PinYinMa: searchCode(ZhenDuanMC) }
  })

export const diagnoses = [
  ...diagnosisRows(westernDiagnoses, '0', 3001),
  ...diagnosisRows(chineseDiagnoses, '1', 3501)
]

export const diagnosisNamed = (name: string) => diagnoses.find(row => row.ZhenDuanMC === name)!

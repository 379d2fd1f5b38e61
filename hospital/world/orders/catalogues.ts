import type { LabCategory, LabItem, TreatmentItem } from '../../../src/script/rows/ordering'
import { pinyinInitials } from '../../pinyin'
import { labsByCategory, specimens, treatmentPackages, treatmentPrices } from './data/prices'
import { departmentFieldsOf } from './exams'

const createCatalogueItem = (number: number, YiLiaoMC: string, DanJia: number, isPackage = false) => ({
  YiLiaoXH: String(number),
  YiLiaoMC,
  DanJia,
  PinYinMa: pinyinInitials(YiLiaoMC),
  TaoCanYLXH: isPackage ? String(number) : '0'
})

export const specimenTypes = specimens.map((YangBenLXMC, position) => ({
  YangBenLX: String(position + 1),
  YangBenLXMC
}))

const labsByName = new Map(
  Object.values(labsByCategory).flatMap(rows => rows.map(row => [row[0], row] as const))
)

export const labCatalogue = [...labsByName.values()].map(
  ([name, price, specimen, isPackage], position): LabItem => ({
    ...createCatalogueItem(25001 + position, name, price, isPackage),
    ...specimenTypes[specimens.indexOf(specimen)],
    ...departmentFieldsOf('检验科')
  })
)

export const labNamed = (name: string) => labCatalogue.find(({ YiLiaoMC }) => YiLiaoMC === name)!

export const labCategories: LabCategory[] = Object.entries(labsByCategory).map(([FenLeiMC, rows]) => ({
  FenLeiMC,
  FenLeiMXList: rows.map(([name]) => labNamed(name))
}))

const singleTreatments = treatmentPrices.map(([name, price, department], position) => ({
  ...createCatalogueItem(31001 + position, name, price),
  ...(department ? departmentFieldsOf(department) : { KeShiID: 0 })
}))

export const treatmentPackageCatalogue = Object.entries(treatmentPackages).map(
  ([name, memberNames], position) => {
    const members = singleTreatments.filter(({ YiLiaoMC }) => memberNames.includes(YiLiaoMC))
    const price = members.reduce((sum, { DanJia }) => sum + DanJia, 0)
    return { row: createCatalogueItem(39001 + position, name, price, true), members }
  }
)

export const treatmentCatalogue: TreatmentItem[] = [
  ...singleTreatments,
  ...treatmentPackageCatalogue.map(({ row }) => row)
]

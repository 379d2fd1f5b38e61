import type { LabCategory, LabItem, TreatmentItem } from '../../../src/script/rows/ordering'
import { pinyinInitials } from '../../pinyin'
import { labs, specimens, treatmentPackages, treatments } from './data/prices'
import { departmentWith } from './exams'

const item = (number: number, YiLiaoMC: string, DanJia: number, isPackage = false) => ({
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

const distinctLabs = new Map(Object.values(labs).flatMap(rows => rows.map(row => [row[0], row] as const)))

export const labCatalogue = [...distinctLabs.values()].map(
  ([name, price, specimen, isPackage], position): LabItem => ({
    ...item(25001 + position, name, price, isPackage),
    ...specimenTypes[specimens.indexOf(specimen)],
    ...departmentWith('检验科')
  })
)

export const labNamed = (name: string) => labCatalogue.find(({ YiLiaoMC }) => YiLiaoMC === name)!

export const labCategories: LabCategory[] = Object.entries(labs).map(([FenLeiMC, rows]) => ({
  FenLeiMC,
  FenLeiMXList: rows.map(([name]) => labNamed(name))
}))

const singles = treatments.map(([name, price, department], position) => ({
  ...item(31001 + position, name, price),
  ...(department && departmentWith(department))
}))

export const packages = Object.entries(treatmentPackages).map(([name, names], position) => {
  const members = singles.filter(({ YiLiaoMC }) => names.includes(YiLiaoMC))
  const price = members.reduce((sum, { DanJia }) => sum + DanJia, 0)
  return { row: item(39001 + position, name, price, true), members }
})

export const treatmentCatalogue: TreatmentItem[] = [...singles, ...packages.map(({ row }) => row)]

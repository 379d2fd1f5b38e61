import type { ExamCatalogueItem, ExamFeeRow } from '../../../src/script/rows/ordering'
import { pinyinInitials } from '../../pinyin'
import { otherDepartments, wardRows } from '../data/departments'
import { examItems, bodyParts, type CatalogueItem } from '../examBooking/catalogue'
import { directions } from '../examBooking/data/catalogue'
import { extraExamFees, examPrices } from './data/prices'

export const departmentFieldsOf = (idOrName: string) => {
  const [KeShiID, KeShiMC] = [...wardRows, ...otherDepartments].find(
    ([id, name]) => idOrName === id || idOrName === name
  )!
  return { KeShiID, KeShiMC }
}

/** To get the rows below this one, the app sends its `CengJi` and `FuLeiXH`. */
const createCatalogueRow = (XiangMuID: string, XiangMuMC: string, CengJi: number): ExamCatalogueItem => ({
  XiangMuID,
  XiangMuMC,
  LeiXingID: XiangMuID.slice(0, 2),
  CengJi,
  FuLeiXH: XiangMuID,
  PinYinMa: pinyinInitials(XiangMuMC),
  ShiFouMJ: '0'
})

export const toExamRow = ({
  code,
  name,
  part,
  subParts = [],
  directionsKey: directionKind
}: CatalogueItem): ExamCatalogueItem => ({
  ...createCatalogueRow(code, name, 3),
  ...departmentFieldsOf(part.category.department),
  ShiFouMJ: '1',
  ShiFouZQ: /CTA|增强/.test(name) ? '1' : '0',
  ShiFouDBW: subParts.length ? '1' : '0',
  ShiFouYFX: directionKind === 'view' ? '1' : '0',
  ShiFouYZW: directionKind === 'side' ? '1' : '0',
  DuoBuWMCList: subParts.map(XiangMuMC => ({ XiangMuMC, ShiFouDX: '1' })),
  FangXiangMCList: directionKind
    ? directions[directionKind].map(XiangMuMC => ({ XiangMuMC, ShiFouDX: '0' }))
    : []
})

const isAngiography = ({ name }: CatalogueItem) => /CTA|MRA/.test(name)

/** The rows below a type, a body part or a group. */
export function examRowsBelow(LeiXingID: string, parentCode: string): ExamCatalogueItem[] {
  if (!parentCode)
    return bodyParts
      .filter(part => part.category.code === LeiXingID)
      .map(part => createCatalogueRow(part.code, part.name, 1))
  const itemsOfPart = examItems.filter(({ part }) => parentCode.startsWith(part.code))
  if (parentCode.endsWith('A')) return itemsOfPart.filter(isAngiography).map(toExamRow)
  const groupRows = itemsOfPart.some(isAngiography)
    ? [createCatalogueRow(`${parentCode}A`, '血管成像', 2)]
    : []
  return [...itemsOfPart.filter(item => !isAngiography(item)).map(toExamRow), ...groupRows]
}

export function examFeesOf({ name, part }: CatalogueItem, includesFilm: boolean): ExamFeeRow[] {
  const [examPrice, filmPrice] = examPrices[part.category.name]
  return [
    { YiLiaoMC: name, DanJia: examPrice, ShuLiang: 1 },
    ...extraExamFees.flatMap(([pattern, YiLiaoMC, DanJia, ShuLiang]) =>
      pattern.test(name) ? { YiLiaoMC, DanJia, ShuLiang } : []
    ),
    ...(filmPrice && includesFilm ? [{ YiLiaoMC: '胶片费', DanJia: filmPrice, ShuLiang: 1 }] : [])
  ]
}

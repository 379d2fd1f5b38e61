import type { ExamCatalogueItem, ExamFeeRow } from '../../../src/script/rows/ordering'
import { pinyinInitials } from '../../pinyin'
import { otherDepartments, wards } from '../data/departments'
import { items, parts, type CatalogueItem } from '../examBooking/catalogue'
import { directions } from '../examBooking/data/catalogue'
import { examExtras, examPrices } from './data/prices'

export const departmentWith = (idOrName: string) => {
  const [KeShiID, KeShiMC] = [...wards, ...otherDepartments].find(
    ([id, name]) => idOrName === id || idOrName === name
  )!
  return { KeShiID, KeShiMC }
}

/** To get the rows below this one, the app sends its `CengJi` and `FuLeiXH`. */
const row = (XiangMuID: string, XiangMuMC: string, CengJi: number): ExamCatalogueItem => ({
  XiangMuID,
  XiangMuMC,
  LeiXingID: XiangMuID.slice(0, 2),
  CengJi,
  FuLeiXH: XiangMuID,
  PinYinMa: pinyinInitials(XiangMuMC),
  ShiFouMJ: '0'
})

export const examRow = ({
  code,
  name,
  part,
  subParts = [],
  directions: kind
}: CatalogueItem): ExamCatalogueItem => ({
  ...row(code, name, 3),
  ...departmentWith(part.category.department),
  ShiFouMJ: '1',
  ShiFouZQ: /CTA|增强/.test(name) ? '1' : '0',
  ShiFouDBW: subParts.length ? '1' : '0',
  ShiFouYFX: kind === 'view' ? '1' : '0',
  ShiFouYZW: kind === 'side' ? '1' : '0',
  DuoBuWMCList: subParts.map(XiangMuMC => ({ XiangMuMC, ShiFouDX: '1' })),
  FangXiangMCList: kind ? directions[kind].map(XiangMuMC => ({ XiangMuMC, ShiFouDX: '0' })) : []
})

const isAngiography = ({ name }: CatalogueItem) => /CTA|MRA/.test(name)

/** The rows below a type, a body part or a group. */
export function examLevel(LeiXingID: string, parent: string): ExamCatalogueItem[] {
  if (!parent)
    return parts.filter(part => part.category.code === LeiXingID).map(part => row(part.code, part.name, 1))
  const itemsOfPart = items.filter(({ part }) => parent.startsWith(part.code))
  if (parent.endsWith('A')) return itemsOfPart.filter(isAngiography).map(examRow)
  const groups = itemsOfPart.some(isAngiography) ? [row(`${parent}A`, '血管成像', 2)] : []
  return [...itemsOfPart.filter(item => !isAngiography(item)).map(examRow), ...groups]
}

export function examFees({ name, part }: CatalogueItem, withFilm: boolean): ExamFeeRow[] {
  const [price, film] = examPrices[part.category.name]
  return [
    { YiLiaoMC: name, DanJia: price, ShuLiang: 1 },
    ...examExtras.flatMap(([pattern, YiLiaoMC, DanJia, ShuLiang]) =>
      pattern.test(name) ? { YiLiaoMC, DanJia, ShuLiang } : []
    ),
    ...(film && withFilm ? [{ YiLiaoMC: '胶片费', DanJia: film, ShuLiang: 1 }] : [])
  ]
}

import { getCurrentTime } from '@/script/dates'
import { asText, equals } from '@/script/serviceValue'
import type { CatalogueItem, ExamOrderItem, LabItem } from '@/script/rows/ordering'

export type OrderItem = ExamOrderItem & LabItem

export const isPackage = (item: CatalogueItem) => !equals(item.TaoCanYLXH, '', 0)
export const isSameItem = (one: CatalogueItem, other: CatalogueItem) => equals(one.YiLiaoXH, other.YiLiaoXH)
/** One lab may be listed for several specimens, and packages may lack a `YiLiaoXH`. */
export const isSameLab = (one: LabItem, other: LabItem) =>
  isSameItem(one, other) && equals(one.TaoCanYLXH, other.TaoCanYLXH) && equals(one.YangBenLX, other.YangBenLX)
export const isSelfPaid = (item: CatalogueItem) => equals(item.style?.zifei, 1)
export const feeTypeText = (selfPaid: boolean) => (selfPaid ? '自费' : '医保')

export const withSelfPay = <Item extends CatalogueItem>(item: Item, selfPaid: boolean): Item => ({
  ...item,
  style: { ...item.style, zifei: selfPaid ? '1' : '0' }
})

export const withOrderTime = (item: OrderItem): OrderItem => ({
  ...item,
  KaiDanSJ: item.KaiDanSJ || getCurrentTime()
})

/** The chosen specimen, or else the item's usual one. */
export const specimenNameOf = (item: LabItem) => asText(item.style?.yangben?.YangBenLXMC || item.YangBenLXMC)

import { getCurrentTime } from '@/script/dates'
import { asText, is } from '@/script/loose'
import type { CatalogueItem, ExamOrderItem, LabItem } from '@/script/rows/ordering'

export type OrderItem = ExamOrderItem & LabItem

export const isPackage = (item: CatalogueItem) => !is(item.TaoCanYLXH, '', 0)
export const isSameItem = (one: CatalogueItem, other: CatalogueItem) => is(one.YiLiaoXH, other.YiLiaoXH)
export const isSelfPaid = (item: CatalogueItem) => is(item.style?.zifei, 1)
export const feeType = (selfPaid: boolean) => (selfPaid ? '自费' : '医保')

export const withSelfPay = <Item extends CatalogueItem>(item: Item, selfPaid: boolean): Item => ({
  ...item,
  style: { ...item.style, zifei: selfPaid ? '1' : '0' }
})

export const withTime = (item: OrderItem): OrderItem => ({
  ...item,
  KaiDanSJ: item.KaiDanSJ || getCurrentTime()
})

/** The chosen specimen, or else the item's usual one. */
export const specimenName = (item: LabItem) => asText(item.style?.yangben?.YangBenLXMC || item.YangBenLXMC)

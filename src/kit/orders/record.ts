import { equals, type ServiceValue } from '@/script/serviceValue'
import type {
  CatalogueItem,
  ConfirmedLabOrder,
  ConfirmedTreatmentOrder,
  ExamOrder,
  ExamOrderItem,
  LabItem,
  LabOrder,
  OrdersSectionRecord,
  PendingExamOrder,
  TreatmentOrder
} from '@/script/rows/ordering'
import { plainNumberText } from '../record/orders'
import { isCharged } from '../visit/charged'
import { feeRowsOf, totalFeeText, totalLabFeeText } from './fees'
import { isSelfPaid, type OrderItem } from './items'

export const orderKinds = {
  exam: {
    name: '检查单',
    itemLabel: '检查项目',
    deleteChangeName: 'deleteJianCha',
    hostPage: 'ydzj_E_JianChaBaseContainer',
    detailPage: 'ydzj_E_JianChaXMXX'
  },
  lab: {
    name: '检验单',
    itemLabel: '检验项目',
    deleteChangeName: 'deleteJianYan',
    hostPage: 'ydzj_E_JianYanBaseContainer',
    detailPage: 'ydzj_E_JianYanXMXX'
  },
  treatment: {
    name: '治疗单',
    itemLabel: '治疗项目',
    deleteChangeName: 'deleteZhiLiao',
    hostPage: 'ydzj_E_ZhiLiaoBaseContainer',
    detailPage: 'ydzj_E_ZhiLiaoXMXX'
  }
} as const

export type OrderKind = keyof typeof orderKinds
export type AnyOrder = ExamOrder & LabOrder & TreatmentOrder

export type OrderChange =
  | { name: 'addJianCha'; mess: PendingExamOrder }
  | { name: 'addJianYan'; mess: ConfirmedLabOrder }
  | { name: 'addZhiLiao'; mess: ConfirmedTreatmentOrder }
  | { name: 'deleteJianCha' | 'deleteJianYan' | 'deleteZhiLiao'; mess: AnyOrder }

/** An order of any kind as it is shown; `index` is its position among the orders of its kind. */
export interface OrderCard {
  kind: OrderKind
  index: number
  order: AnyOrder
  items: OrderItem[]
  totalFee: ServiceValue
}

export const cardOf = (kind: OrderKind, order: AnyOrder, index = 0): OrderCard => ({
  kind,
  index,
  order,
  items: { exam: order.JianChaList, lab: order.JianYanList, treatment: order.ZhiLiaoList }[kind] || [],
  totalFee: { exam: order.JianChaFY, lab: order.JianYanFY, treatment: order.ZhiLiaoFY }[kind]
})

/** The exam order, unless it has no items. */
export const examOrderOf = ({ JianChaD }: OrdersSectionRecord) =>
  JianChaD && JianChaD.JianChaList?.length ? JianChaD : undefined

const labOrdersOf = (record: OrdersSectionRecord) => record.JianYanDList || []
const treatmentOrdersOf = (record: OrdersSectionRecord) => record.ZhiLiaoDList || []

export function cardsOf(record: OrdersSectionRecord): OrderCard[] {
  const examOrder = examOrderOf(record)
  return [
    ...(examOrder ? [cardOf('exam', examOrder)] : []),
    ...labOrdersOf(record).map((order, index) => cardOf('lab', order, index)),
    ...treatmentOrdersOf(record).map((order, index) => cardOf('treatment', order, index))
  ]
}

export const withoutOutdatedMark = ({ isOutdated, ...order }: ExamOrder): ExamOrder => order

export const withExamSumAndNote = (order: ExamOrder): ExamOrder => ({
  ...order,
  JianChaFY: totalFeeText(feeRowsOf(order)),
  BingShiSM: order.JianChaList?.[0]?.BingShiSM ?? order.BingShiSM
})
/** Keeps the hospital's sum when there are no fee rows to add up. */
const withExamSumIfItemised = (order: ExamOrder): ExamOrder => ({
  ...withExamSumAndNote(order),
  ...(!feeRowsOf(order).length && !equals(order.JianChaFY, '') && { JianChaFY: order.JianChaFY })
})
const withLabSum = (order: LabOrder) => ({ ...order, JianYanFY: totalLabFeeText(order.JianYanList || []) })
/** A quantity "2.0" becomes "2", because it is easily misread as 20. */
function withTreatmentSum(order: TreatmentOrder): TreatmentOrder {
  const ZhiLiaoList = order.ZhiLiaoList?.map(item => ({ ...item, ShuLiang: plainNumberText(item.ShuLiang) }))
  return { ...order, ZhiLiaoList, ZhiLiaoFY: totalFeeText(ZhiLiaoList ?? []) }
}

export function withSums(record: OrdersSectionRecord): OrdersSectionRecord {
  const examOrder = examOrderOf(record)
  return {
    ...record,
    JianChaD: examOrder ? withExamSumIfItemised(examOrder) : record.JianChaD,
    JianYanDList: labOrdersOf(record).map(withLabSum),
    ZhiLiaoDList: treatmentOrdersOf(record).map(withTreatmentSum)
  }
}

const unpaidItemsOf = <Item extends CatalogueItem>(items?: Item[] | null) =>
  (items || []).filter(item => !isCharged(item))

/** The orders without paid items. Only the hospital can price the exams that remain. */
export function withoutPaidItems(record: OrdersSectionRecord): OrdersSectionRecord {
  const examOrder = examOrderOf(record)
  const JianChaList = unpaidItemsOf(examOrder?.JianChaList)
  const isFullyUnpaid = JianChaList.length === examOrder?.JianChaList?.length
  const unpaidExamOrder: ExamOrder = isFullyUnpaid
    ? examOrder
    : { ...examOrder, JianChaList, isOutdated: true }
  return withSums({
    JianChaD: JianChaList.length ? unpaidExamOrder : { JianChaList },
    JianYanDList: labOrdersOf(record)
      .map(order => ({ ...order, JianYanList: unpaidItemsOf(order.JianYanList) }))
      .filter(order => order.JianYanList.length),
    ZhiLiaoDList: treatmentOrdersOf(record)
      .map(order => ({ ...order, ZhiLiaoList: unpaidItemsOf(order.ZhiLiaoList) }))
      .filter(order => order.ZhiLiaoList.length)
  })
}

function toExamOrder({ JianChaXMList, JianChaFYList, ...rest }: PendingExamOrder): ExamOrder {
  const { JiaoPianF = '', BingShiSM = '', JianChaFY = '' } = rest
  const JianChaList = JianChaXMList.map(({ JianChaXm, bwJson, fxJson, fy }): ExamOrderItem => ({
    ...JianChaXm,
    BuWeiMC: bwJson.join('、'),
    FangXiangMCXZ: fxJson.join('、'),
    DanJia: fy,
    BingShiSM
  }))
  return { JianChaList, JianChaFYMXRList: JianChaFYList, JiaoPianF, BingShiSM, JianChaFY }
}

const paymentFlagOf = (item: CatalogueItem) => (isSelfPaid(item) ? '0' : '1')

function toOrderedLab(item: LabItem): LabItem {
  const { YangBenLX, YangBenLXMC } = item.style?.yangben ?? {}
  return {
    ...item,
    ...(!equals(YangBenLX, '') && { YangBenLX, YangBenLXMC }),
    ShuLiang: '1',
    ZiFuBL: paymentFlagOf(item),
    ShiFouJZ: equals(item.style?.jizhen, 1) ? '1' : '0'
  }
}

const toOrderedTreatment = (item: CatalogueItem) => ({
  ...item,
  ShuLiang: equals(item.ShuLiang, '') ? '1' : item.ShuLiang,
  ZiFuBL: paymentFlagOf(item)
})

/**
 * Applies the message of an order page to the record. `openedIndex` is the position of the order whose details were
 * opened last.
 */
export function applyOrderChange(
  record: OrdersSectionRecord,
  { name, mess }: OrderChange,
  openedIndex: number
): OrdersSectionRecord {
  if (!mess) return record
  switch (name) {
    case 'addJianCha':
      return { ...record, JianChaD: toExamOrder(mess) }
    case 'addJianYan': {
      const { JianYanXMList, ...rest } = mess
      const order = { JianYanList: JianYanXMList.map(toOrderedLab), ...rest }
      return { ...record, JianYanDList: [...labOrdersOf(record), order] }
    }
    case 'addZhiLiao': {
      const { ZhiLiaoXMList, ...rest } = mess
      const order = { ZhiLiaoList: ZhiLiaoXMList.map(toOrderedTreatment), ...rest }
      return { ...record, ZhiLiaoDList: [...treatmentOrdersOf(record), order] }
    }
    case 'deleteJianCha':
      return { ...record, JianChaD: '' }
    case 'deleteJianYan':
      return { ...record, JianYanDList: labOrdersOf(record).toSpliced(openedIndex, 1) }
    case 'deleteZhiLiao':
      return { ...record, ZhiLiaoDList: treatmentOrdersOf(record).toSpliced(openedIndex, 1) }
    default:
      return record
  }
}

/**
 * Removes an item; an empty order stays. The fees of remaining exams are then outdated: only the hospital can price
 * them.
 */
export function withoutItem(
  record: OrdersSectionRecord,
  { kind, index, order, items }: OrderCard,
  itemIndex: number
): OrdersSectionRecord {
  const remainingItems = items.toSpliced(itemIndex, 1)
  if (kind === 'exam') {
    const feeFields = remainingItems.length
      ? { isOutdated: true as const }
      : { JianChaFYMXRList: [], JianChaFY: '0.00' }
    return {
      ...record,
      JianChaD: { ...withoutOutdatedMark(order), JianChaList: remainingItems, ...feeFields }
    }
  }
  if (kind === 'lab')
    return {
      ...record,
      JianYanDList: labOrdersOf(record).with(index, withLabSum({ ...order, JianYanList: remainingItems }))
    }
  return {
    ...record,
    ZhiLiaoDList: treatmentOrdersOf(record).with(
      index,
      withTreatmentSum({ ...order, ZhiLiaoList: remainingItems })
    )
  }
}

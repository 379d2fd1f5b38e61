import { is, type Loose } from '@/script/loose'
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
import { doseText } from '../record/orders'
import { isCharged } from '../visit/charged'
import { feeRowsOf, sumFee, sumLabFee } from './fees'
import { isSelfPaid, type OrderItem } from './items'

export const orderKinds = {
  exam: {
    name: '检查单',
    counted: '检查项目',
    removal: 'deleteJianCha',
    host: 'ydzj_E_JianChaBaseContainer',
    detail: 'ydzj_E_JianChaXMXX'
  },
  lab: {
    name: '检验单',
    counted: '检验项目',
    removal: 'deleteJianYan',
    host: 'ydzj_E_JianYanBaseContainer',
    detail: 'ydzj_E_JianYanXMXX'
  },
  treatment: {
    name: '治疗单',
    counted: '治疗项目',
    removal: 'deleteZhiLiao',
    host: 'ydzj_E_ZhiLiaoBaseContainer',
    detail: 'ydzj_E_ZhiLiaoXMXX'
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
export interface Card {
  kind: OrderKind
  index: number
  order: AnyOrder
  items: OrderItem[]
  sum: Loose
}

export const cardOf = (kind: OrderKind, order: AnyOrder, index = 0): Card => ({
  kind,
  index,
  order,
  items: { exam: order.JianChaList, lab: order.JianYanList, treatment: order.ZhiLiaoList }[kind] || [],
  sum: { exam: order.JianChaFY, lab: order.JianYanFY, treatment: order.ZhiLiaoFY }[kind]
})

/** The exam order, unless it has no items. */
export const examOrderOf = ({ JianChaD }: OrdersSectionRecord) =>
  JianChaD && JianChaD.JianChaList?.length ? JianChaD : undefined

const labsOf = (record: OrdersSectionRecord) => record.JianYanDList || []
const treatmentsOf = (record: OrdersSectionRecord) => record.ZhiLiaoDList || []

export function cardsOf(record: OrdersSectionRecord): Card[] {
  const exams = examOrderOf(record)
  return [
    ...(exams ? [cardOf('exam', exams)] : []),
    ...labsOf(record).map((order, index) => cardOf('lab', order, index)),
    ...treatmentsOf(record).map((order, index) => cardOf('treatment', order, index))
  ]
}

export const withoutOutdatedMark = ({ isOutdated, ...order }: ExamOrder): ExamOrder => order

export const summedExams = (order: ExamOrder): ExamOrder => ({
  ...order,
  JianChaFY: sumFee(feeRowsOf(order)),
  BingShiSM: order.JianChaList?.[0]?.BingShiSM ?? order.BingShiSM
})
/** Keeps the hospital's sum when there are no fee rows to add up. */
const loadedExams = (order: ExamOrder): ExamOrder => ({
  ...summedExams(order),
  ...(!feeRowsOf(order).length && !is(order.JianChaFY, '') && { JianChaFY: order.JianChaFY })
})
const summedLabs = (order: LabOrder) => ({ ...order, JianYanFY: sumLabFee(order.JianYanList || []) })
/** A quantity "2.0" becomes "2", because it is easily misread as 20. */
function summedTreatments(order: TreatmentOrder): TreatmentOrder {
  const ZhiLiaoList = order.ZhiLiaoList?.map(item => ({ ...item, ShuLiang: doseText(item.ShuLiang) }))
  return { ...order, ZhiLiaoList, ZhiLiaoFY: sumFee(ZhiLiaoList ?? []) }
}

export function withSums(record: OrdersSectionRecord): OrdersSectionRecord {
  const exams = examOrderOf(record)
  return {
    ...record,
    JianChaD: exams ? loadedExams(exams) : record.JianChaD,
    JianYanDList: labsOf(record).map(summedLabs),
    ZhiLiaoDList: treatmentsOf(record).map(summedTreatments)
  }
}

const unpaid = <Item extends CatalogueItem>(items?: Item[] | null) =>
  (items || []).filter(item => !isCharged(item))

/** The orders without paid items. Only the hospital can price the exams that remain. */
export function unpaidOrders(record: OrdersSectionRecord): OrdersSectionRecord {
  const exams = examOrderOf(record)
  const JianChaList = unpaid(exams?.JianChaList)
  const isWhole = JianChaList.length === exams?.JianChaList?.length
  const rest: ExamOrder = isWhole ? exams : { ...exams, JianChaList, isOutdated: true }
  return withSums({
    JianChaD: JianChaList.length ? rest : { JianChaList },
    JianYanDList: labsOf(record)
      .map(order => ({ ...order, JianYanList: unpaid(order.JianYanList) }))
      .filter(order => order.JianYanList.length),
    ZhiLiaoDList: treatmentsOf(record)
      .map(order => ({ ...order, ZhiLiaoList: unpaid(order.ZhiLiaoList) }))
      .filter(order => order.ZhiLiaoList.length)
  })
}

function examOrder({ JianChaXMList, JianChaFYList, ...rest }: PendingExamOrder): ExamOrder {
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

const paymentFlag = (item: CatalogueItem) => (isSelfPaid(item) ? '0' : '1')

function orderedLab(item: LabItem): LabItem {
  const { YangBenLX, YangBenLXMC } = item.style?.yangben ?? {}
  return {
    ...item,
    ...(!is(YangBenLX, '') && { YangBenLX, YangBenLXMC }),
    ShuLiang: '1',
    ZiFuBL: paymentFlag(item),
    ShiFouJZ: is(item.style?.jizhen, 1) ? '1' : '0'
  }
}

const orderedTreatment = (item: CatalogueItem) => ({
  ...item,
  ShuLiang: is(item.ShuLiang, '') ? '1' : item.ShuLiang,
  ZiFuBL: paymentFlag(item)
})

/**
 * Applies the message of an order page to the record. `opened` is the position of the order whose details were
 * opened last.
 */
export function applyChange(
  record: OrdersSectionRecord,
  { name, mess }: OrderChange,
  opened: number
): OrdersSectionRecord {
  if (!mess) return record
  switch (name) {
    case 'addJianCha':
      return { ...record, JianChaD: examOrder(mess) }
    case 'addJianYan': {
      const { JianYanXMList, ...rest } = mess
      const order = { JianYanList: JianYanXMList.map(orderedLab), ...rest }
      return { ...record, JianYanDList: [...labsOf(record), order] }
    }
    case 'addZhiLiao': {
      const { ZhiLiaoXMList, ...rest } = mess
      const order = { ZhiLiaoList: ZhiLiaoXMList.map(orderedTreatment), ...rest }
      return { ...record, ZhiLiaoDList: [...treatmentsOf(record), order] }
    }
    case 'deleteJianCha':
      return { ...record, JianChaD: '' }
    case 'deleteJianYan':
      return { ...record, JianYanDList: labsOf(record).toSpliced(opened, 1) }
    case 'deleteZhiLiao':
      return { ...record, ZhiLiaoDList: treatmentsOf(record).toSpliced(opened, 1) }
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
  { kind, index, order, items }: Card,
  position: number
): OrdersSectionRecord {
  const rest = items.toSpliced(position, 1)
  if (kind === 'exam') {
    const fees = rest.length ? { isOutdated: true as const } : { JianChaFYMXRList: [], JianChaFY: '0.00' }
    return { ...record, JianChaD: { ...withoutOutdatedMark(order), JianChaList: rest, ...fees } }
  }
  if (kind === 'lab')
    return {
      ...record,
      JianYanDList: labsOf(record).with(index, summedLabs({ ...order, JianYanList: rest }))
    }
  return {
    ...record,
    ZhiLiaoDList: treatmentsOf(record).with(index, summedTreatments({ ...order, ZhiLiaoList: rest }))
  }
}

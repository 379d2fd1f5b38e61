import type { OrderItem } from '@/kit/orders/items'
import type { AnyOrder } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import { asText, is, type Loose } from '@/script/loose'
import type { Diagnosis, PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import { isHerbal, isVoid, linesOf, priced, validLines } from '../../parts/prescription'
import { adopted, isBlank, isSame } from './compare'

/** What the phone has, what the hospital has by now, and what it had before, when the phone last read it. */
export interface Versions<T> {
  phone: T
  hospital: T
  before: T
}
export const eachVersion = <T, R>(
  { phone, hospital, before }: Versions<T>,
  make: (one: T) => R
): Versions<R> => ({
  phone: make(phone),
  hospital: make(hospital),
  before: make(before)
})

/** What is done with that which phone and hospital have both changed. */
export interface Choice {
  winner: 'phone' | 'hospital'
  /** The hospital may have had what the phone has changed: all of it counts as changed by both. */
  isUnsure: boolean
  /** Is told when the phone has changed what has been paid for: that stays. */
  onPaid: () => void
}

/** How a kind of order is taken apart into things that are changed one by one. */
interface OrderKind<Order> {
  /** An order for each thing in it that counts. */
  apart: (order: Order) => Order[]
  together: (order: Order, things: Order[]) => Order
  /** Things with a name in common are the same, wherever they are ordered. */
  namesOf: (thing: Order) => string[]
  isPaid: (thing: Order) => boolean
  isSameOrder: (one: Order, other: Order) => boolean
  /** Whether an order of the hospital, with these things left in it, can have another one. */
  takes: (order: Order, things: Order[], thing: Order) => boolean
  /** The phone's order as a new one: the hospital no longer has it, or lets nobody change it. */
  renewed?: (order: Order) => Order
}

const named = (...names: Loose[]) => names.map(asText).filter(Boolean)

/** Names that have met in one thing, also over several steps. */
const linked = (lists: string[][]) =>
  lists.reduce<string[][]>((sets, names) => {
    const isNear = (set: string[]) => set.some(name => names.includes(name))
    return [...sets.filter(set => !isNear(set)), [...names, ...sets.filter(isNear).flat()]]
  }, [])

/** Thing by thing: what only one side has changed since `before` is as that side has it. */
export function mergedOrders<Order extends object>(
  kind: OrderKind<Order>,
  versions: Versions<Order[]>,
  { winner, isUnsure, onPaid }: Choice
): Order[] {
  const orders = eachVersion(versions, list =>
    list.map(order => {
      const all = kind.apart(order)
      return { order, from: order, all, things: all }
    })
  )
  const result = orders.hospital
  const all = eachVersion(orders, list => list.flatMap(one => one.all))

  /** To the rest of its order, or else to where something is `gone` for it. */
  function add(thing: Order, gone: Order[]) {
    const { from } = orders.phone.find(one => one.all.includes(thing))!
    const open = result.filter(one => one.from === from || kind.takes(one.order, one.things, thing))
    const place =
      open.find(one => one.from === from || kind.isSameOrder(one.order, from)) ??
      open.find(one => one.all.some(other => gone.includes(other)))
    if (place) return void (place.things = [...place.things, thing])
    const isKnown = [...versions.hospital, ...versions.before].some(one => kind.isSameOrder(one, from))
    result.push({ order: (isKnown && kind.renewed?.(from)) || from, from, all: [], things: [thing] })
  }

  for (const names of linked(Object.values(all).flat().map(kind.namesOf))) {
    const { phone, hospital, before } = eachVersion(all, things =>
      things.filter(thing => kind.namesOf(thing).some(name => names.includes(name)))
    )
    if (isSame(phone, before)) continue
    const next = adopted(phone, hospital)
    const gone = hospital.filter(thing => !next.includes(thing))
    if (gone.some(kind.isPaid)) onPaid()
    else if (winner === 'phone' || (isSame(hospital, before) && !isUnsure)) {
      for (const one of result) one.things = one.things.filter(thing => !gone.includes(thing))
      for (const thing of next) if (!hospital.includes(thing)) add(thing, gone)
    }
  }
  return result
    .filter(one => one.things.length || !one.all.length)
    .map(one => (isSame(one.all, one.things) ? one.order : kind.together(one.order, one.things)))
}

/** In a bag they only carry what is given. */
const solvents = /^((0\.9|5)%)?(氯化钠|葡萄糖|葡萄糖氯化钠|乳酸钠林格)注射液(?!.*\d0%)|^灭菌注射用水/

/** What the hospital calls a prescription, also in each of its lines. */
const numbers = ['ChuFangID', 'ChuFangHM', 'YiShengJZMID'] as const

/** Drugs that are given together are one thing, and so are the herbs of a prescription with their doses. */
const prescriptions: OrderKind<PrescriptionRecord> = {
  apart(prescription) {
    const lines = validLines(prescription)
    const bagOf = (line: PrescriptionItem) => (isHerbal(prescription) ? 1 : line.ChuFangZH)
    return [...new Set(lines.map(bagOf))].map(bag => ({
      ...prescription,
      YiShengJZMXList: lines.filter(line => bagOf(line) === bag).map(line => ({ ...line, ChuFangZH: 1 }))
    }))
  },
  together(prescription, things) {
    const own = numbers.filter(name => name in prescription).map(name => [name, prescription[name]])
    const numbered = Object.fromEntries(own)
    const known = linesOf(prescription)
    const isKnown = (id: Loose) => known.some(line => is(line.YiShengJZMXID, id))
    const lines = things.flatMap((thing, at) =>
      thing.YiShengJZMXList.map(line => ({
        ...line,
        ...numbered,
        YiShengJZMXID: isKnown(line.YiShengJZMXID) ? line.YiShengJZMXID : '',
        ChuFangZH: at + 1
      }))
    )
    // What is left of the hospital's comes first: where nothing is, the phone has begun it anew.
    return priced({
      ...prescription,
      ...things[0],
      ...numbered,
      YiShengJZMXList: [...lines, ...known.filter(isVoid)]
    })
  },
  namesOf({ YiShengJZMXList }) {
    const drugs = YiShengJZMXList.filter(line => !solvents.test(asText(line.YaoPinMC)))
    return (drugs.length ? drugs : YiShengJZMXList).flatMap(line => named(line.YaoPinID, line.YaoPinMC))
  },
  isPaid: isCharged,
  isSameOrder: (one, other) => !is(one.ChuFangID, '', 0) && is(one.ChuFangID, other.ChuFangID),
  takes: (prescription, things, thing) =>
    !isCharged(prescription) &&
    !isVoid(prescription) &&
    things.every(
      one => !isHerbal(one) && is(one.ChuFangLX, thing.ChuFangLX) && is(one.ChuFangLB, thing.ChuFangLB)
    ),
  renewed: prescription => ({
    ...prescription,
    ...Object.fromEntries(numbers.map(name => [name, ''])),
    XiaoXiMa: '',
    YiShengZT: '0',
    YiShengJZMXList: []
  })
}

type ItemList = 'JianChaList' | 'JianYanList' | 'ZhiLiaoList'

/** All exams are one order; labs and treatments have one for each time that some were chosen. */
function items(list: ItemList): OrderKind<AnyOrder> {
  const itemsOf = (order: AnyOrder): OrderItem[] => order[list] || []
  const isPaid = (thing: AnyOrder) => itemsOf(thing).some(isCharged)
  const isSingle = list === 'JianChaList'
  return {
    apart: order => itemsOf(order).map(item => ({ [list]: [item] })),
    together: (order, things) => ({ ...order, [list]: things.flatMap(itemsOf) }),
    namesOf: thing =>
      itemsOf(thing).flatMap(item => named(item.XiangMuID, item.XiangMuMC, item.YiLiaoXH, item.YiLiaoMC)),
    isPaid,
    isSameOrder: () => isSingle,
    takes: (_, things) => isSingle || !things.some(isPaid)
  }
}

/** Each is an order of its own. */
const diagnoses: OrderKind<Diagnosis> = {
  apart: one => (isVoid(one) || isBlank(one) ? [] : [one]),
  together: (_, [one]) => one,
  namesOf: one => named(one.ZhenDuanID, one.ZhenDuanMC),
  isPaid: () => false,
  isSameOrder: () => false,
  takes: (_, things) => !things.length
}

export const kinds = {
  prescriptions,
  exams: items('JianChaList'),
  labs: items('JianYanList'),
  treatments: items('ZhiLiaoList'),
  diagnoses
}

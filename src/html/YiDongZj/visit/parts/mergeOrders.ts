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
  /** An order with other things in it, of which some are `left` as they were. */
  together: (order: Order, things: Order[], left: Order[]) => Order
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

  /** In place of what is `gone` for it, or else to the rest of its order. */
  function add(thing: Order, gone: Order[]) {
    const isLeft = (other: Order) => !gone.includes(other)
    const { from } = orders.phone.find(one => one.all.includes(thing))!
    const open = result.filter(
      one => one.from === from || kind.takes(one.order, one.things.filter(isLeft), thing)
    )
    const own = open.filter(one => one.from === from || kind.isSameOrder(one.order, from))
    const place = [...own, ...open].find(one => !one.things.every(isLeft)) ?? own[0]
    if (place) {
      const at = place.things.findIndex(other => !isLeft(other))
      place.things = place.things.toSpliced(at < 0 ? place.things.length : at, 1, thing)
      return
    }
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
      for (const thing of next) if (!hospital.includes(thing)) add(thing, gone)
      for (const one of result) {
        // Doses of one drug stand in the order in which they are taken.
        const rest = next.filter(thing => one.things.includes(thing))
        const left = one.things.filter(thing => !gone.includes(thing))
        one.things = left.flatMap(thing => (next.includes(thing) ? rest.splice(0, 1) : thing))
      }
    }
  }
  return result
    .filter(one => one.things.length || !one.all.length)
    .map(({ order, all, things }) => {
      const left = things.filter(thing => all.includes(thing))
      return isSame(all, things) ? order : kind.together(order, things, left)
    })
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
  together(prescription, things, left) {
    const own = numbers.filter(name => name in prescription).map(name => [name, prescription[name]])
    const numbered = Object.fromEntries(own)
    const known = linesOf(prescription)
    const kept = left.flatMap(linesOf).map(line => line.YiShengJZMXID)
    const free = known.filter(line => !isVoid(line) && !is(line.YiShengJZMXID, ...kept))
    /** By now the hospital may have given the number that the phone knows to another drug. */
    function numberFor({ YaoPinID }: PrescriptionItem): Loose {
      const at = free.findIndex(line => is(line.YaoPinID, YaoPinID))
      return at < 0 ? '' : free.splice(at, 1)[0].YiShengJZMXID
    }
    const lines = things.flatMap((thing, at) =>
      thing.YiShengJZMXList.map(line => ({
        ...line,
        ...numbered,
        YiShengJZMXID: left.includes(thing) ? line.YiShengJZMXID : numberFor(line),
        ChuFangZH: at + 1
      }))
    )
    return priced({
      ...prescription,
      // Where nothing is left, the phone has begun it anew.
      ...(!left.length && things[0]),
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

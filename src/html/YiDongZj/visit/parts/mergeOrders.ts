import { adopted, eachVersion, isSame, type Versions } from './compare'

/**
 * How orders of a kind are merged: by the things in them, as the drugs of a prescription or the tests of a lab order. A
 * thing is written as an order that holds it alone.
 */
export interface MergeRules<Order> {
  /** All that counts. */
  thingsIn: (order: Order) => Order[]
  /** The order with other things in it, of which some are `left` as they were. */
  holding: (order: Order, things: Order[], left: Order[]) => Order
  /** Things with a name in common are the same, wherever they are ordered. */
  namesOf: (thing: Order) => string[]
  isPaid: (thing: Order) => boolean
  isSameOrder: (one: Order, other: Order) => boolean
  /** Whether an order of the hospital that holds these things can take another one. */
  takes: (order: Order, things: Order[], thing: Order) => boolean
  /** The phone's order as a new one: the hospital no longer has it, or lets nobody change it. */
  renewed?: (order: Order) => Order
}

/** What is done with that which phone and hospital have both changed. */
export interface Choice {
  winner: 'phone' | 'hospital'
  /** The hospital may have had what the phone has changed: all of it counts as changed by both. */
  isUnsure: boolean
  /** Is told when the phone has changed what has been paid for: that stays. */
  onPaid: () => void
}

/** Names that have met in one thing, also over several steps. */
const linked = (lists: string[][]) =>
  lists.reduce<string[][]>((sets, names) => {
    const isNear = (set: string[]) => set.some(name => names.includes(name))
    return [...sets.filter(set => !isNear(set)), [...names, ...sets.filter(isNear).flat()]]
  }, [])

/** Those of the things that are also among `ranked` stand in its order: so the doses of one drug are taken. */
function inOrderOf<Thing>(ranked: Thing[], things: Thing[]): Thing[] {
  const next = ranked.filter(thing => things.includes(thing))
  return things.map(thing => (ranked.includes(thing) ? next.shift()! : thing))
}

/**
 * The hospital's orders, in which each thing that only the phone has changed since `before` is as the phone has it. Of two
 * drugs the phone has halved one, and the hospital has stopped the other: what comes out is the half dose alone. What fits
 * into none of the hospital's orders makes a new one.
 */
export function mergedOrders<Order extends object>(
  rules: MergeRules<Order>,
  versions: Versions<Order[]>,
  { winner, isUnsure, onPaid }: Choice
): Order[] {
  const contents = eachVersion(
    versions,
    orders => new Map(orders.map(order => [order, rules.thingsIn(order)]))
  )
  const things = eachVersion(contents, orders => [...orders.values()].flat())
  const result = new Map(contents.hospital)
  /** New orders by those of the phone that they come from. */
  const begun = new Map<Order, Order>()

  function begin(from: Order): Order {
    const isKnown = [...versions.hospital, ...versions.before].some(one => rules.isSameOrder(one, from))
    const order = (isKnown && rules.renewed?.(from)) || from
    begun.set(from, order)
    result.set(order, [])
    return order
  }

  /** Puts a thing of the phone in place of one that is `gone` for it, or else to the rest of its order. */
  function put(thing: Order, gone: Order[]) {
    const isGone = (other: Order) => gone.includes(other)
    const isLeft = (other: Order) => !isGone(other)
    const [from] = [...contents.phone].find(([, held]) => held.includes(thing))!
    const isBegun = (order: Order) => order === begun.get(from)
    const open = [...result.keys()].filter(
      order => isBegun(order) || rules.takes(order, result.get(order)!.filter(isLeft), thing)
    )
    const own = open.filter(order => isBegun(order) || rules.isSameOrder(order, from))
    const order = [...own, ...open].find(one => result.get(one)!.some(isGone)) ?? own[0] ?? begin(from)
    const held = result.get(order)!
    const place = held.findIndex(isGone)
    result.set(order, place < 0 ? [...held, thing] : held.with(place, thing))
  }

  for (const names of linked(Object.values(things).flat().map(rules.namesOf))) {
    const { phone, hospital, before } = eachVersion(things, all =>
      all.filter(thing => rules.namesOf(thing).some(name => names.includes(name)))
    )
    if (isSame(phone, before)) continue
    const next = adopted(phone, hospital)
    const gone = hospital.filter(thing => !next.includes(thing))
    const isOnlyPhones = isSame(hospital, before) && !isUnsure
    if (gone.some(rules.isPaid)) onPaid()
    else if (isOnlyPhones || winner === 'phone') {
      for (const thing of next) if (!hospital.includes(thing)) put(thing, gone)
      for (const [order, held] of result) {
        const left = held.filter(thing => !gone.includes(thing))
        result.set(order, inOrderOf(next, left))
      }
    }
  }
  return [...result].flatMap(([order, held]) => {
    const former = contents.hospital.get(order) ?? []
    if (former.length && !held.length) return []
    const left = held.filter(thing => former.includes(thing))
    return isSame(former, held) ? order : rules.holding(order, held, left)
  })
}

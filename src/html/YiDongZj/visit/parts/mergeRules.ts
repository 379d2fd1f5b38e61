import type { OrderItem } from '@/kit/orders/items'
import type { AnyOrder } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import { asText, is, type Loose } from '@/script/loose'
import type { Diagnosis, PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import { isHerbal, isVoid, linesOf, priced, validLines } from '../../parts/prescription'
import { isBlank } from './compare'
import type { MergeRules } from './mergeOrders'

// What phone and hospital can each change by itself within the orders of a visit.

const named = (...names: Loose[]) => names.map(asText).filter(Boolean)

/** In a bag they only carry what is given. */
const solvents = /^((0\.9|5)%)?(氯化钠|葡萄糖|葡萄糖氯化钠|乳酸钠林格)注射液(?!.*\d0%)|^灭菌注射用水/

/** What the hospital calls a prescription, also in each of its lines. */
const numbers = ['ChuFangID', 'ChuFangHM', 'YiShengJZMID'] as const

/** Drugs that are given together are one thing, and so are the herbs of a prescription with their doses. */
const prescriptions: MergeRules<PrescriptionRecord> = {
  thingsIn(prescription) {
    const lines = validLines(prescription)
    const bagOf = (line: PrescriptionItem) => (isHerbal(prescription) ? 1 : line.ChuFangZH)
    return [...new Set(lines.map(bagOf))].map(bag => ({
      ...prescription,
      YiShengJZMXList: lines.filter(line => bagOf(line) === bag).map(line => ({ ...line, ChuFangZH: 1 }))
    }))
  },
  holding(prescription, things, left) {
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
  namesOf(prescription) {
    const { ChuFangID, YiShengJZMXList } = prescription
    // Two long herbal ones nearly always have one herb in common. With two, it is the same one, changed.
    if (isHerbal(prescription)) {
      const herbs = YiShengJZMXList.map(line => asText(line.YaoPinID)).toSorted()
      const pairs = herbs.flatMap((herb, at) => herbs.slice(at + 1).map(other => `${herb}+${other}`))
      return named(ChuFangID, ...pairs, ...(herbs.length < 4 ? herbs : []))
    }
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
function items(list: ItemList): MergeRules<AnyOrder> {
  const itemsOf = (order: AnyOrder): OrderItem[] => order[list] || []
  const isPaid = (thing: AnyOrder) => itemsOf(thing).some(isCharged)
  const isSingle = list === 'JianChaList'
  return {
    thingsIn: order => itemsOf(order).map(item => ({ [list]: [item] })),
    holding: (order, things) => ({ ...order, [list]: things.flatMap(itemsOf) }),
    namesOf: thing =>
      itemsOf(thing).flatMap(item => named(item.XiangMuID, item.XiangMuMC, item.YiLiaoXH, item.YiLiaoMC)),
    isPaid,
    isSameOrder: () => isSingle,
    takes: (_, things) => isSingle || !things.some(isPaid)
  }
}

/** Each is an order of its own. */
const diagnoses: MergeRules<Diagnosis> = {
  thingsIn: one => (isVoid(one) || isBlank(one) ? [] : [one]),
  holding: (_, [one]) => one,
  namesOf: one => named(one.ZhenDuanID, one.ZhenDuanMC),
  isPaid: () => false,
  isSameOrder: () => false,
  takes: (_, things) => !things.length
}

export const mergeRules = {
  prescriptions,
  exams: items('JianChaList'),
  labs: items('JianYanList'),
  treatments: items('ZhiLiaoList'),
  diagnoses
}

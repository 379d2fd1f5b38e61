import { isCharged } from '@/kit/visit/charged'
import { asText, is, type Loose } from '@/script/loose'
import type {
  CodedRow,
  PrescriptionCategory,
  PrescriptionItem,
  PrescriptionRecord
} from '@/script/rows/visit'
import { inProportion, isSubsidiary, isVoid, priced } from '../../parts/prescription'

export interface HerbalUsageChoice {
  贴数: Loose
  /** "1" for yes, "0" for no, '' while undecided. */
  是否代煎: Loose
  代煎贴数: Loose
  用法?: CodedRow
}

/** Data of the event `M_changeMess`. */
export type PrescriptionChange =
  | { name: 'addYaoPin' | 'deleteYaoPin'; mess: PrescriptionItem; doType: '新增' | '修改'; childIndex: Loose }
  | { name: 'ChuFangLB'; mess: PrescriptionCategory }
  | { name: 'caoyaoYF'; mess: HerbalUsageChoice }

/** How many doses the pharmacy decocts: still all of them if it was all before, and never more than there are. */
function decoctedDoses({ ZhongYaoTS, DaiJianTS }: PrescriptionRecord, usage: HerbalUsageChoice): Loose {
  const isUntouched = is(usage.是否代煎, 1) && is(usage.代煎贴数, DaiJianTS)
  const isAll = isUntouched && !is(DaiJianTS, '') && is(DaiJianTS, ZhongYaoTS)
  return isAll || Number(usage.代煎贴数) > Number(usage.贴数 || Infinity) ? usage.贴数 : usage.代煎贴数
}

/** Scales the herbs to another number of doses, to be checked again. Days that wouldn't be whole are emptied. */
function forDoses({ ZhongYaoTS, YiShengJZMXList }: PrescriptionRecord, doses: Loose): PrescriptionItem[] {
  if (is(ZhongYaoTS, doses)) return YiShengJZMXList
  return YiShengJZMXList.map(herb => {
    if (isVoid(herb)) return herb
    const days = inProportion(herb.YongYaoTS, ZhongYaoTS, doses)
    return {
      ...herb,
      ShuLiang: inProportion(herb.ShuLiang, ZhongYaoTS, doses),
      YongYaoTS: Number.isInteger(Number(days)) ? days : '',
      notes: { ...herb.notes, isUnchecked: true }
    }
  })
}

/** Twin fields, in which some hospitals repeat the doses and their usage. */
const twins = { TieShu: 'ZhongYaoTS', TeShuFFID: 'YaoPinTSFFID', ZhongYaoYF: 'YaoPinTSFFMC' } as const

/** Keeps twin fields equal if they were so before. Otherwise one would order other doses than the screen shows. */
function withTwins(before: PrescriptionRecord, next: PrescriptionRecord): PrescriptionRecord {
  const followed = Object.entries(twins).flatMap(([twin, field]) => {
    const value = before[twin as keyof typeof twins]
    return !is(value, '') && is(value, before[field]) ? [[twin, next[field]]] : []
  })
  return { ...next, ...Object.fromEntries(followed) }
}

/** Applies the answer of an editor or picker to a prescription. */
export function changed(prescription: PrescriptionRecord, change: PrescriptionChange): PrescriptionRecord {
  if (isCharged(prescription)) return prescription
  const lines = prescription.YiShengJZMXList
  const withLines = (YiShengJZMXList: PrescriptionItem[]) => priced({ ...prescription, YiShengJZMXList })
  const without = (position: Loose) => lines.filter((_, at) => !is(at, position))

  switch (change.name) {
    case 'addYaoPin': {
      const { mess: line, doType, childIndex } = change
      if (doType === '新增') return withLines([...lines, line])
      // Moves a subsidiary drug to the end, because a newly chosen parent may come later in the list.
      if (isSubsidiary(line)) return withLines([...without(childIndex), line])
      return withLines(lines.map((old, at) => (is(at, childIndex) ? line : old)))
    }
    case 'deleteYaoPin':
      return withLines(without(change.childIndex))
    case 'ChuFangLB': {
      const { ChuFangLBID: ChuFangLB, ChuFangLBMC } = change.mess
      const YiShengJZMXList = is(ChuFangLB, prescription.ChuFangLB) ? lines : []
      return { ...prescription, ChuFangLB, ChuFangLBMC, YiShengJZMXList }
    }
    case 'caoyaoYF': {
      const next: PrescriptionRecord = {
        ...prescription,
        ZhongYaoTS: asText(change.mess.贴数),
        DaiJianBZ: asText(change.mess.是否代煎),
        DaiJianTS: asText(decoctedDoses(prescription, change.mess)),
        YaoPinTSFFID: asText(change.mess.用法?.YingWenMC),
        YaoPinTSFFMC: asText(change.mess.用法?.ZhongWenMC),
        YiShengJZMXList: forDoses(prescription, change.mess.贴数)
      }
      return priced(withTwins(prescription, next))
    }
    default:
      return prescription
  }
}

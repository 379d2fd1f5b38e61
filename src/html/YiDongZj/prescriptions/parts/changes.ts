import { isCharged } from '@/kit/visit/charged'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type {
  UsageCodeRow,
  PrescriptionCategory,
  PrescriptionItem,
  PrescriptionRecord
} from '@/script/rows/visit'
import { scaleQuantity, isSubsidiary, isVoid, withTotalPrice } from '../../parts/prescription'

export interface HerbalUsageChoice {
  贴数: ServiceValue
  /** "1" for yes, "0" for no, '' while undecided. */
  是否代煎: ServiceValue
  代煎贴数: ServiceValue
  用法?: UsageCodeRow
}

/** Data of the event `M_changeMess`. */
export type PrescriptionChange =
  | {
      name: 'addYaoPin' | 'deleteYaoPin'
      mess: PrescriptionItem
      doType: '新增' | '修改'
      childIndex: ServiceValue
    }
  | { name: 'ChuFangLB'; mess: PrescriptionCategory }
  | { name: 'caoyaoYF'; mess: HerbalUsageChoice }

/** How many doses the pharmacy decocts: still all of them if it was all before, and never more than there are. */
function countDecoctedDoses(
  { ZhongYaoTS, DaiJianTS }: PrescriptionRecord,
  usage: HerbalUsageChoice
): ServiceValue {
  const isDecoctionUnchanged = equals(usage.是否代煎, 1) && equals(usage.代煎贴数, DaiJianTS)
  const decoctsAll = isDecoctionUnchanged && !equals(DaiJianTS, '') && equals(DaiJianTS, ZhongYaoTS)
  return decoctsAll || Number(usage.代煎贴数) > Number(usage.贴数 || Infinity) ? usage.贴数 : usage.代煎贴数
}

/** Scales the herbs to another number of doses, to be checked again. Days that wouldn't be whole are emptied. */
function scaleHerbs(
  { ZhongYaoTS, YiShengJZMXList }: PrescriptionRecord,
  doseCount: ServiceValue
): PrescriptionItem[] {
  if (equals(ZhongYaoTS, doseCount)) return YiShengJZMXList
  return YiShengJZMXList.map(herb => {
    if (isVoid(herb)) return herb
    const dayCount = scaleQuantity(herb.YongYaoTS, ZhongYaoTS, doseCount)
    return {
      ...herb,
      ShuLiang: scaleQuantity(herb.ShuLiang, ZhongYaoTS, doseCount),
      YongYaoTS: Number.isInteger(Number(dayCount)) ? dayCount : '',
      notes: { ...herb.notes, isUnchecked: true }
    }
  })
}

/** Twin fields, in which some hospitals repeat the doses and their usage. */
const twinFields = { TieShu: 'ZhongYaoTS', TeShuFFID: 'YaoPinTSFFID', ZhongYaoYF: 'YaoPinTSFFMC' } as const

/** Keeps twin fields equal if they were so before. Otherwise one would order other doses than the screen shows. */
function withTwinFields(
  previousPrescription: PrescriptionRecord,
  newPrescription: PrescriptionRecord
): PrescriptionRecord {
  const updatedTwins = Object.entries(twinFields).flatMap(([twin, field]) => {
    const value = previousPrescription[twin as keyof typeof twinFields]
    return !equals(value, '') && equals(value, previousPrescription[field])
      ? [[twin, newPrescription[field]]]
      : []
  })
  return { ...newPrescription, ...Object.fromEntries(updatedTwins) }
}

/** Applies the answer of an editor or picker to a prescription. */
export function applyChange(
  prescription: PrescriptionRecord,
  change: PrescriptionChange
): PrescriptionRecord {
  if (isCharged(prescription)) return prescription
  const lines = prescription.YiShengJZMXList
  const withLines = (YiShengJZMXList: PrescriptionItem[]) =>
    withTotalPrice({ ...prescription, YiShengJZMXList })
  const linesWithout = (removedIndex: ServiceValue) =>
    lines.filter((_, index) => !equals(index, removedIndex))

  switch (change.name) {
    case 'addYaoPin': {
      const { mess: line, doType, childIndex } = change
      if (doType === '新增') return withLines([...lines, line])
      // Moves a subsidiary drug to the end, because a newly chosen parent may come later in the list.
      if (isSubsidiary(line)) return withLines([...linesWithout(childIndex), line])
      return withLines(lines.map((otherLine, index) => (equals(index, childIndex) ? line : otherLine)))
    }
    case 'deleteYaoPin':
      return withLines(linesWithout(change.childIndex))
    case 'ChuFangLB': {
      const { ChuFangLBID: ChuFangLB, ChuFangLBMC } = change.mess
      const YiShengJZMXList = equals(ChuFangLB, prescription.ChuFangLB) ? lines : []
      return { ...prescription, ChuFangLB, ChuFangLBMC, YiShengJZMXList }
    }
    case 'caoyaoYF': {
      const newPrescription: PrescriptionRecord = {
        ...prescription,
        ZhongYaoTS: asText(change.mess.贴数),
        DaiJianBZ: asText(change.mess.是否代煎),
        DaiJianTS: asText(countDecoctedDoses(prescription, change.mess)),
        YaoPinTSFFID: asText(change.mess.用法?.YingWenMC),
        YaoPinTSFFMC: asText(change.mess.用法?.ZhongWenMC),
        YiShengJZMXList: scaleHerbs(prescription, change.mess.贴数)
      }
      return withTotalPrice(withTwinFields(prescription, newPrescription))
    }
    default:
      return prescription
  }
}

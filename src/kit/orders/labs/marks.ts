import { is } from '@/script/loose'
import type { LabCategory, LabItem } from '@/script/rows/ordering'
import { isPackage, isSameItem, isSelfPaid, specimenName } from '../items'

/** The items of the category at `index`, each as it was chosen there, if it still is. */
export const markedItems = (category: LabCategory, index: number, chosen: LabItem[]) =>
  (category.FenLeiMXList || []).map(
    item => chosen.findLast(one => one.findex === index && one.cindex !== -1 && isSameItem(one, item)) ?? item
  )

/** Of all that is chosen in the search, only a package that the first category lists is marked. */
export function placed(item: LabItem, first?: LabCategory): LabItem {
  const listed = isPackage(item) ? first?.FenLeiMXList || [] : []
  return { ...item, findex: 0, cindex: listed.findLastIndex(one => isSameItem(one, item)) }
}

/** "自费/血清" */
export const statusOf = (item: LabItem) =>
  [isSelfPaid(item) && '自费', is(item.style?.jizhen, 1) && '急诊', specimenName(item)]
    .filter(Boolean)
    .join('/')

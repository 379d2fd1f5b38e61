import { is } from '@/script/loose'
import type { LabCategory, LabItem } from '@/script/rows/ordering'
import { isPackage, isSameItem, isSelfPaid, specimenName } from '../items'

/** The items of the category at `index`. Items chosen in this category have their mark and options. */
export const markedItems = (category: LabCategory, index: number, chosen: LabItem[]) =>
  (category.FenLeiMXList || []).map(
    item => chosen.findLast(one => one.findex === index && one.cindex !== -1 && isSameItem(one, item)) ?? item
  )

/** Only the first category marks an item that was chosen in the search, and only if it is a package. */
export function withCategoryPlace(item: LabItem, first?: LabCategory): LabItem {
  const listed = isPackage(item) ? first?.FenLeiMXList || [] : []
  return { ...item, findex: 0, cindex: listed.findLastIndex(one => isSameItem(one, item)) }
}

/** "自费/血清" */
export const statusOf = (item: LabItem) =>
  [isSelfPaid(item) && '自费', is(item.style?.jizhen, 1) && '急诊', specimenName(item)]
    .filter(Boolean)
    .join('/')

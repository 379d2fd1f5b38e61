import { equals } from '@/script/serviceValue'
import type { LabCategory, LabItem } from '@/script/rows/ordering'
import { isPackage, isSameLab, isSelfPaid, specimenNameOf } from '../items'

/** The items of the category at `categoryIndex`. Items chosen in this category have their mark and options. */
export const itemsWithMarks = (category: LabCategory, categoryIndex: number, chosenItems: LabItem[]) =>
  (category.FenLeiMXList || []).map(
    (item, itemIndex) =>
      chosenItems.findLast(
        chosenItem =>
          chosenItem.findex === categoryIndex &&
          chosenItem.cindex === itemIndex &&
          isSameLab(chosenItem, item)
      ) ?? item
  )

/** Only the first category marks an item that was chosen in the search, and only if it is a package. */
export function withCategoryPosition(item: LabItem, firstCategory?: LabCategory): LabItem {
  const categoryItems = isPackage(item) ? firstCategory?.FenLeiMXList || [] : []
  return {
    ...item,
    findex: 0,
    cindex: categoryItems.findLastIndex(categoryItem => isSameLab(categoryItem, item))
  }
}

/** "自费/血清" */
export const optionsText = (item: LabItem) =>
  [isSelfPaid(item) && '自费', equals(item.style?.jizhen, 1) && '急诊', specimenNameOf(item)]
    .filter(Boolean)
    .join('/')

import { cardsOf } from '@/kit/orders/record'
import { holdsChargedText, isCharged } from '@/kit/visit/charged'
import { readSection, sectionNames, visitSections, writeSection } from '@/kit/visit/visitSections'
import { is } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { VisitDetailRow } from '@/script/rows/visit'
import { usePage } from '@/shell/page'
import { allergyConflict, leftOut, takenOver, type Owner } from './takeOver'

export interface Copy {
  /** `item1` to `item6`: "1" for each section to copy. */
  chooseType?: Record<string, string>
  chooseJson?: VisitDetailRow
}

export function tellLeftOut(earlier: VisitDetailRow) {
  const names = leftOut(earlier).map(one => one.ChuFangLXMC)
  if (names.length) M_alert(`手机上不能开${names.join('、')}，未复制`)
}

/** Copies sections of an earlier visit into the open one, and gives the names of those that were chosen. */
export function useCopy(owner: Owner) {
  const page = usePage()
  return ({ chooseType, chooseJson }: Required<Copy>) => {
    const chosen = sectionNames.filter((_, at) => is(chooseType[`item${at + 1}`], 1))
    for (const name of chosen) {
      // A copy replaces the orders that there are.
      if (name === 'E' && cardsOf(readSection(name)).some(card => card.items.some(isCharged))) {
        M_alert(holdsChargedText)
        continue
      }
      const conflict = name === 'S' && allergyConflict(readSection('S'), chooseJson.yiShengJZS ?? undefined)
      if (conflict) M_alert(conflict)
      if (name === 'M') tellLeftOut(chooseJson)
      writeSection(name, takenOver(name, readSection(name), chooseJson, owner))
      page.send(visitSections[name].refresh)
    }
    return chosen
  }
}

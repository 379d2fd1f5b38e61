import { cardsOf } from '@/kit/orders/record'
import { partlyChargedText, isCharged } from '@/kit/visit/charged'
import { readSection, sectionNames, visitSections, writeSection } from '@/kit/visit/visitSections'
import { is } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { VisitDetailRow } from '@/script/rows/visit'
import { usePage } from '@/shell/page'
import { allergyConflict, uncopiedPrescriptions, takenOver, type Owner } from './takeOver'

export interface Copy {
  /** `item1` to `item6`: "1" for each section to copy. */
  chooseType?: Record<string, string>
  chooseJson?: VisitDetailRow
}

export function alertUncopied(earlier: VisitDetailRow) {
  const names = uncopiedPrescriptions(earlier).map(one => one.ChuFangLXMC)
  if (names.length) M_alert(`手机上不能开${names.join('、')}，未复制`)
}

/** Copies sections of an earlier visit into the open one, and returns the names of those that were chosen. */
export function useCopy(owner: Owner) {
  const page = usePage()
  return ({ chooseType, chooseJson }: Required<Copy>) => {
    const chosen = sectionNames.filter((_, at) => is(chooseType[`item${at + 1}`], 1))
    for (const name of chosen) {
      // A copy would replace orders that are paid for.
      if (name === 'E' && cardsOf(readSection(name)).some(card => card.items.some(isCharged))) {
        M_alert(partlyChargedText)
        continue
      }
      const conflict = name === 'S' && allergyConflict(readSection('S'), chooseJson.yiShengJZS ?? undefined)
      if (conflict) M_alert(conflict)
      if (name === 'M') alertUncopied(chooseJson)
      writeSection(name, takenOver(name, readSection(name), chooseJson, owner))
      page.send(visitSections[name].refresh)
    }
    return chosen
  }
}

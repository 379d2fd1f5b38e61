import { cardsOf } from '@/kit/orders/record'
import { partlyChargedText, isCharged } from '@/kit/visit/charged'
import { readSection, sectionNames, visitSections, storeEditedSection } from '@/kit/visit/visitSections'
import { equals } from '@/script/serviceValue'
import { M_alert } from '@/script/messages'
import type { VisitDetailRow } from '@/script/rows/visit'
import { usePage } from '@/shell/page'
import { describeAllergyConflict, findUncopiedPrescriptions, copySection, type TargetVisit } from './takeOver'

export interface CopyRequest {
  /** `item1` to `item6`: "1" for each section to copy. */
  chooseType?: Record<string, string>
  chooseJson?: VisitDetailRow
}

export function alertUncopiedPrescriptions(earlierVisit: VisitDetailRow) {
  const uncopiedTypeNames = findUncopiedPrescriptions(earlierVisit).map(
    prescription => prescription.ChuFangLXMC
  )
  if (uncopiedTypeNames.length) M_alert(`手机上不能开${uncopiedTypeNames.join('、')}，未复制`)
}

/** Copies sections of an earlier visit into the open one, and returns the names of those that were chosen. */
export function useCopy(targetVisit: TargetVisit) {
  const page = usePage()
  return ({ chooseType, chooseJson }: Required<CopyRequest>) => {
    const chosenSections = sectionNames.filter((_, index) => equals(chooseType[`item${index + 1}`], 1))
    for (const name of chosenSections) {
      // A copy would replace orders that are paid for.
      if (name === 'E' && cardsOf(readSection(name)).some(card => card.items.some(isCharged))) {
        M_alert(partlyChargedText)
        continue
      }
      const conflictText =
        name === 'S' && describeAllergyConflict(readSection('S'), chooseJson.yiShengJZS ?? undefined)
      if (conflictText) M_alert(conflictText)
      if (name === 'M') alertUncopiedPrescriptions(chooseJson)
      storeEditedSection(name, copySection(name, readSection(name), chooseJson, targetVisit))
      page.send(visitSections[name].refreshEvent)
    }
    return chosenSections
  }
}

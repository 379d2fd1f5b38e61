import { isBabyAge, isMothers, isUnclearNewborn } from '@/kit/record/newborn'
import { useWardRow } from '@/kit/record/wardRow'
import { useService } from '@/script/api'
import { asText, is, withoutEmpty } from '@/script/loose'
import type { ChatPatient } from '@/script/rows/chat'
import type { StaySummary } from '@/script/rows/record'

/** What a request says of its patient beside name, bed and admission. */
const facts = ['XingBie', 'NianLing', 'BingAnHao', 'RuYuanZD', 'RuYuanRQ'] as const
const lacksFacts = (patient: ChatPatient) => facts.some(fact => !asText(patient[fact]))

/**
 * Adds the facts that the row lacks from which a request was begun: a push tells none of them. undefined after a
 * failure.
 */
export function usePatientFacts() {
  const { postList } = useService()
  const progress = 'modal'
  /** The lists of the wards alone know the day of the admission. Whoever is consulted has the patient in another. */
  const ofWard = useWardRow({ progress })

  async function ofStay(patient: ChatPatient): Promise<ChatPatient | undefined> {
    const { BingRenID } = patient
    const rows = await postList<StaySummary>('GetZhuYuanBRXX', { BingRenID }, { progress })
    const [stay] = rows ?? []
    const isNewborn = !is(patient.YingErID, '', 0) || isUnclearNewborn(patient)
    // A newborn may share the admission of its mother.
    if (!stay || (isNewborn && isMothers(stay))) return rows && {}
    const { XingBie, NianLing, ZhuYuanHao: BingAnHao, RuYuanZD } = stay
    return { XingBie, NianLing, BingAnHao, RuYuanZD }
  }

  return async (patient: ChatPatient): Promise<ChatPatient | undefined> => {
    let known = patient
    for (const find of [ofStay, ofWard]) {
      const found = lacksFacts(known) ? await find(patient) : {}
      if (!found) return
      // Of a newborn whose name doesn't say so, only the ward's row tells that the admission is its mother's.
      const own = isBabyAge(found.NianLing) && isMothers({ NianLing: known.NianLing }) ? patient : known
      known = { ...found, ...withoutEmpty(own) }
    }
    return known
  }
}

import { isBabyAge, isMothers, isUnclearNewborn } from '@/kit/record/newborn'
import { useWardRow } from '@/kit/record/wardRow'
import { useService } from '@/script/api'
import { asText, is, withoutEmpty } from '@/script/loose'
import type { ChatPatient } from '@/script/rows/chat'
import type { StaySummary } from '@/script/rows/record'

/** What a request says of its patient besides name, bed and admission. */
const facts = ['XingBie', 'NianLing', 'BingAnHao', 'RuYuanZD', 'RuYuanRQ'] as const
const lacksFacts = (patient: ChatPatient) => facts.some(fact => !asText(patient[fact]))

/** Adds missing facts to a patient's row, such as one from a push. Resolves to undefined after a failure. */
export function usePatientFacts() {
  const { postList } = useService()
  const progress = 'modal'
  /** Only ward lists have the day of admission. For a consulted doctor, the patient is in another ward. */
  const findInWards = useWardRow({ progress })

  async function findStay(patient: ChatPatient): Promise<ChatPatient | undefined> {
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
    for (const find of [findStay, findInWards]) {
      const found = lacksFacts(known) ? await find(patient) : {}
      if (!found) return
      // If the name doesn't show a newborn, only the ward's row tells that these facts are the mother's.
      const reliable = isBabyAge(found.NianLing) && isMothers({ NianLing: known.NianLing }) ? patient : known
      known = { ...found, ...withoutEmpty(reliable) }
    }
    return known
  }
}

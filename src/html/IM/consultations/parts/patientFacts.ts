import { isBabyAge, isMothersAdmission, isUncertainNewborn } from '@/kit/record/newborn'
import { useWardRowFinder } from '@/kit/record/wardRow'
import { useService } from '@/script/api'
import { asText, equals, withoutEmpty } from '@/script/serviceValue'
import type { ChatPatient } from '@/script/rows/chat'
import type { StaySummary } from '@/script/rows/record'

/** What a request says of its patient besides name, bed and admission. */
const factFields = ['XingBie', 'NianLing', 'BingAnHao', 'RuYuanZD', 'RuYuanRQ'] as const
const lacksFacts = (patient: ChatPatient) => factFields.some(field => !asText(patient[field]))
const addFacts = (patient: ChatPatient, facts: ChatPatient) => ({ ...facts, ...withoutEmpty(patient) })

/** Adds missing facts to a patient's row, such as one from a push. Resolves to undefined after a failure. */
export function usePatientFacts() {
  const { postList } = useService()
  const progress = 'modal'
  /** Only ward lists have the day of admission. For a consulted doctor, the patient is in another department. */
  const findWardRow = useWardRowFinder({ progress })

  async function findStayFacts(patient: ChatPatient): Promise<ChatPatient | undefined> {
    const { BingRenID } = patient
    if (!asText(BingRenID)) return {}
    const rows = await postList<StaySummary>('GetZhuYuanBRXX', { BingRenID }, { progress })
    const [stay] = rows ?? []
    const mayBeNewborn = !equals(patient.YingErID, '', 0) || isUncertainNewborn(patient)
    // A newborn may share the admission of its mother.
    if (!stay || (mayBeNewborn && isMothersAdmission(stay))) return rows && {}
    const { XingBie, NianLing, ZhuYuanHao: BingAnHao, RuYuanZD } = stay
    return { XingBie, NianLing, BingAnHao, RuYuanZD }
  }

  return async (patient: ChatPatient): Promise<ChatPatient | undefined> => {
    const stayFacts = lacksFacts(patient) ? await findStayFacts(patient) : {}
    if (!stayFacts) return
    const patientWithStay = addFacts(patient, stayFacts)
    if (!lacksFacts(patientWithStay)) return patientWithStay
    const wardRow = await findWardRow(patient)
    if (!wardRow) return
    // If the name doesn't show a newborn, only the ward's row tells that the stay is the mother's.
    const isMothersStay =
      isBabyAge(wardRow.NianLing) && isMothersAdmission({ NianLing: patientWithStay.NianLing })
    return addFacts(isMothersStay ? patient : patientWithStay, wardRow)
  }
}

import { usePatientSources } from '@/kit/record/patientSources'
import { asText, told } from '@/script/loose'
import type { ChatPatient } from '@/script/rows/chat'

/** What a request says of its patient beside name, bed and admission. */
const facts = ['XingBie', 'NianLing', 'BingAnHao', 'RuYuanZD', 'RuYuanRQ'] as const
const lacksFacts = (patient: ChatPatient) => facts.some(fact => !asText(patient[fact]))

/**
 * Adds the facts that the row lacks from which a request was begun: a push tells none of them. undefined after a
 * failure.
 */
export function usePatientFacts() {
  const { ofStay, ofWard } = usePatientSources({ progress: 'modal' })

  return async (patient: ChatPatient): Promise<ChatPatient | undefined> => {
    let known = patient
    for (const find of [ofStay, ofWard]) {
      const found = lacksFacts(known) ? await find(patient) : {}
      if (!found) return
      known = { ...found, ...told(known) }
    }
    return known
  }
}

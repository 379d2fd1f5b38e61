import { useDepartments } from '@/kit/pickers/departments'
import { isBabyAge, isUnclearNewborn } from '@/kit/record/newborn'
import { useService } from '@/script/api'
import { asText, is, told } from '@/script/loose'
import type { ChatPatient } from '@/script/rows/chat'
import type { StaySummary } from '@/script/rows/record'
import { session } from '@/script/session'

/** What a request says of its patient beside name, bed and admission. */
const facts = ['XingBie', 'NianLing', 'BingAnHao', 'RuYuanZD', 'RuYuanRQ'] as const
const lacksFacts = (patient: ChatPatient) => facts.some(fact => !asText(patient[fact]))

/**
 * Adds the facts that the row lacks from which a request was begun: a push tells none of them. undefined after a
 * failure.
 */
export function usePatientFacts() {
  const { postList } = useService()
  const loadDepartments = useDepartments()
  const progress = 'modal'

  async function ofStay(patient: ChatPatient): Promise<ChatPatient | undefined> {
    const { BingRenID } = patient
    const rows = await postList<StaySummary>('GetZhuYuanBRXX', { BingRenID }, { progress })
    const [stay] = rows ?? []
    const isNewborn = !is(patient.YingErID, '', 0) || isUnclearNewborn(patient)
    // A newborn may share the admission of its mother.
    if (!stay || (isNewborn && !isBabyAge(stay.NianLing))) return rows && {}
    const { XingBie, NianLing, ZhuYuanHao: BingAnHao, RuYuanZD } = stay
    return { XingBie, NianLing, BingAnHao, RuYuanZD }
  }

  /** The lists of the wards alone know the day of the admission. Whoever is consulted has the patient in another. */
  async function ofWard({
    BingRenID,
    BingRenXM,
    KeShiID: ward
  }: ChatPatient): Promise<ChatPatient | undefined> {
    const departments = await loadDepartments()
    const own = departments?.map(({ KeShiID }) => asText(KeShiID)) ?? []
    for (const KeShiID of new Set([asText(ward), ...own].filter(Boolean))) {
      const params = { ZhiGongID: session('ZhiGongID'), KeShiID, ChaXunLX: '1' }
      // A hospital may keep other wards to themselves.
      const byItself = !own.includes(KeShiID)
      const rows = await postList<ChatPatient>('GetZhuYuanBRList', params, { progress, byItself })
      const patient = rows?.find(row => is(row.BingRenID, BingRenID) && is(row.BingRenXM, BingRenXM))
      if (patient || (!rows && !byItself)) return patient
    }
    return departments && {}
  }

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

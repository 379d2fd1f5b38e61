import { useDepartments } from '@/kit/pickers/departments'
import { useService } from '@/script/api'
import { asText, is } from '@/script/loose'
import type { ChatPatient } from '@/script/rows/chat'
import type { StaySummary } from '@/script/rows/record'
import type { RequestOptions } from '@/script/request'
import { session } from '@/script/session'
import { isBabyAge, isUnclearNewborn } from './newborn'

/**
 * Where the hospital tells more of a patient whose row says little, as that of a push. Either gives undefined after a
 * failure.
 */
export function usePatientSources(options: RequestOptions) {
  const { postList } = useService()
  const loadDepartments = useDepartments('', options)

  async function ofStay(patient: ChatPatient): Promise<ChatPatient | undefined> {
    const { BingRenID } = patient
    const rows = await postList<StaySummary>('GetZhuYuanBRXX', { BingRenID }, options)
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
      const rows = await postList<ChatPatient>('GetZhuYuanBRList', params, { byItself, ...options })
      const patient = rows?.find(row => is(row.BingRenID, BingRenID) && is(row.BingRenXM, BingRenXM))
      if (patient || (!rows && !byItself)) return patient
    }
    return departments && {}
  }
  return { ofStay, ofWard }
}

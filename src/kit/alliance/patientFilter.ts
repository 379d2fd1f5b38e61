import { ref } from 'vue'
import { asText, type Loose } from '@/script/loose'
import { usePage } from '@/shell/page'

/** What `SearchUnionPatient` carries: a part of the name, the switch for followed patients, the id of a tag. */
export interface PatientFilter {
  key?: string
  check?: boolean
  biaoQian?: Loose
}

export function usePatientFilter(first: PatientFilter = {}) {
  const filter = ref(first)
  const page = usePage()
  page.on<PatientFilter>('SearchUnionPatient', sent => {
    filter.value = sent
    page.element.scrollTop = 0
  })
  return filter
}

export const isNamed = (name: Loose, key = '') => asText(name).includes(key)

/** Where a run of rows with one letter begins. The order is the service's, so a letter may come twice. */
export const sections = (rows: readonly { PinYinMa?: Loose }[]) =>
  rows.flatMap(({ PinYinMa }, index) =>
    index && asText(PinYinMa) === asText(rows[index - 1].PinYinMa) ? [] : { letter: asText(PinYinMa), index }
  )

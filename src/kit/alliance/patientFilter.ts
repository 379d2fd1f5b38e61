import { ref } from 'vue'
import { asText, type Loose } from '@/script/loose'
import { usePage } from '@/shell/page'

/** What the event `SearchUnionPatient` carries: a part of the name, the switch for followed patients, a tag's id. */
export interface PatientFilter {
  key?: string
  check?: boolean
  biaoQian?: Loose
}

export function usePatientFilter(first: PatientFilter = {}) {
  const filter = ref(first)
  const page = usePage()
  page.on('SearchUnionPatient', sent => {
    filter.value = sent
    page.element.scrollTop = 0
  })
  return filter
}

export const isNamed = (name: Loose, key = '') => asText(name).includes(key)

/** The letters above a list's rows, each with the index of its first row. A letter may come again further down. */
export const sections = (rows: readonly { PinYinMa?: Loose }[]) =>
  rows.flatMap(({ PinYinMa }, index) =>
    index && asText(PinYinMa) === asText(rows[index - 1].PinYinMa) ? [] : { letter: asText(PinYinMa), index }
  )

import { ref } from 'vue'
import { asText, type ServiceValue } from '@/script/serviceValue'
import { usePage } from '@/shell/page'

/** What the event `SearchUnionPatient` carries: a part of the name, the switch for followed patients, a tag's id. */
export interface PatientFilter {
  key?: string
  check?: boolean
  biaoQian?: ServiceValue
}

export function usePatientFilter(initialFilter: PatientFilter = {}) {
  const filter = ref(initialFilter)
  const page = usePage()
  page.on('SearchUnionPatient', newFilter => {
    filter.value = newFilter
    page.element.scrollTop = 0
  })
  return filter
}

export const nameIncludes = (name: ServiceValue, searchText = '') => asText(name).includes(searchText)

/** The letters above a list's rows, each with the index of its first row. A letter may come again further down. */
export const letterSectionsOf = (rows: readonly { PinYinMa?: ServiceValue }[]) =>
  rows.flatMap(({ PinYinMa }, index) =>
    index && asText(PinYinMa) === asText(rows[index - 1].PinYinMa) ? [] : { letter: asText(PinYinMa), index }
  )

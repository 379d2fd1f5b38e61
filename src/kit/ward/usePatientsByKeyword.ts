import { computed, ref } from 'vue'
import { asText } from '@/script/serviceValue'
import type { ListedPatient } from '@/script/rows/patientLists'
import type { EventNameWith } from '@/shell/events'
import { usePage } from '@/shell/page'
import { storage, type StorageKeyOf } from '@/shell/storage'
import type { List } from '../list/useList'

/** The patients of a list whose name, bed or record number begins with the `keywords` of an event. */
export function usePatientsByKeyword<Row extends ListedPatient>(
  list: List<Row>,
  searchEventName: EventNameWith<{ keywords: string }>,
  storageKey: StorageKeyOf<string>
) {
  const page = usePage()
  const keyword = ref('')
  storage.set(storageKey, '')
  page.on(searchEventName, ({ keywords }) => {
    storage.set(storageKey, keywords)
    keyword.value = keywords
    page.element.scrollTop = 0
  })
  const fitsKeyword = (row: Row) =>
    [row.BingRenXM, row.ChuangHao, row.BingAnHao].some(field => asText(field).startsWith(keyword.value))
  return computed(() => list.rows.value?.filter(fitsKeyword))
}

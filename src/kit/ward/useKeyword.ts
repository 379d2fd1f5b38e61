import { computed, ref } from 'vue'
import { asText } from '@/script/loose'
import type { ListedPatient } from '@/script/rows/patientLists'
import type { EventWith } from '@/shell/events'
import { usePage } from '@/shell/page'
import { storage, type KeyOf } from '@/shell/storage'
import type { List } from '../list/useList'

/** The patients of a list whose name, bed or record number begins with the `keywords` of an event. */
export function useKeyword<Row extends ListedPatient>(
  list: List<Row>,
  event: EventWith<{ keywords: string }>,
  storageKey: KeyOf<string>
) {
  const page = usePage()
  const keyword = ref('')
  storage.set(storageKey, '')
  page.on(event, ({ keywords }) => {
    storage.set(storageKey, keywords)
    keyword.value = keywords
    page.element.scrollTop = 0
  })
  const fits = (row: Row) =>
    [row.BingRenXM, row.ChuangHao, row.BingAnHao].some(field => asText(field).startsWith(keyword.value))
  return computed(() => list.rows.value?.filter(fits))
}

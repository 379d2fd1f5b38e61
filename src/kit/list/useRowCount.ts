import { ref } from 'vue'
import type { EventNameWith } from '@/shell/events'
import { usePage } from '@/shell/page'

/** The number of rows that a list in this window reports with its `countEventName`; undefined if it reports none. */
export function useRowCount(countEventName: EventNameWith<{ num?: number }>) {
  const count = ref<number>()
  usePage().onSameWindow(countEventName, ({ num }) => (count.value = num))
  return count
}

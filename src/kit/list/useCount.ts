import { ref } from 'vue'
import type { EventWith } from '@/shell/events'
import { usePage } from '@/shell/page'

/** The number of rows that a list in this window reports with its `countEvent`; undefined if it reports none. */
export function useCount(event: EventWith<{ num?: number }>) {
  const count = ref<number>()
  usePage().onOwn(event, ({ num }) => (count.value = num))
  return count
}

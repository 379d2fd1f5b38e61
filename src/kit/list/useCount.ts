import { ref } from 'vue'
import { usePage } from '@/shell/page'

/** The number of rows that a list in this window reports with its `countEvent`; undefined if it reports none. */
export function useCount(event: string) {
  const count = ref<number>()
  usePage().onOwn<{ num?: number }>(event, ({ num }) => (count.value = num))
  return count
}

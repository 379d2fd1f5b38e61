import { ref } from 'vue'
import { usePage } from '@/shell/page'

/** How many rows a list of this window tells with its `countEvent`; undefined while it has none to count. */
export function useCount(event: string) {
  const count = ref<number>()
  usePage().onOwn<{ num?: number }>(event, ({ num }) => (count.value = num))
  return count
}

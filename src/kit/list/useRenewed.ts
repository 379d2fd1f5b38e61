import { ref, shallowRef, type ShallowRef } from 'vue'
import { latest } from '@/script/latest'
import { usePage } from '@/shell/page'

/**
 * Loads again the record that a window was opened with, because a colleague may have decided on it since. The known
 * record shows at once, so that nobody has to wait for a slow or failed request. `ask` runs when the window opens,
 * and when a decision in the window was refused.
 */
export function useRenewed<Row>(known: Row, ask: () => Promise<Row | null | undefined>) {
  const row: ShallowRef<Row> = shallowRef(known)
  const loading = ref(false)
  const failed = ref(false)
  const load = latest(ask)
  async function renew() {
    loading.value = true
    const answer = await load()
    loading.value = false
    failed.value = !answer
    if (answer) row.value = answer
  }
  void renew()
  const page = usePage()
  page.onOwn('refusedSave', renew)
  page.on('Relogin', () => failed.value && renew())
  return { row, loading, failed, renew }
}

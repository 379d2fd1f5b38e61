import { ref, shallowRef, type ShallowRef } from 'vue'
import { latest } from '@/script/latest'
import { usePage } from '@/shell/page'

/**
 * The record that a window was opened with, as it is now: its list may have been open for long, and a colleague has
 * decided since. The known one shows at once, since neither a slow answer nor none may keep anybody from it. `ask` runs
 * as the window opens and when a decision in it was refused.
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

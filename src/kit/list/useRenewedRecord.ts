import { ref, shallowRef, type ShallowRef } from 'vue'
import { latestOnly } from '@/script/latestOnly'
import { usePage } from '@/shell/page'

/**
 * Loads again the record that a window was opened with, because a colleague may have decided on it since. The known
 * record shows at once, so that nobody has to wait for a slow or failed request. `loadRecord` runs when the window
 * opens, and when a decision in the window was refused. It gets the record that is shown.
 */
export function useRenewedRecord<Row>(
  knownRecord: Row,
  loadRecord: (shownRecord: Row) => Promise<Row | null | undefined>
) {
  const record: ShallowRef<Row> = shallowRef(knownRecord)
  const loading = ref(false)
  const failed = ref(false)
  const loadLatest = latestOnly(loadRecord)
  async function reloadRecord() {
    loading.value = true
    const latestRecord = await loadLatest(record.value)
    loading.value = false
    failed.value = !latestRecord
    if (latestRecord) record.value = latestRecord
  }
  void reloadRecord()
  const page = usePage()
  page.onSameWindow('refusedSave', reloadRecord)
  page.on('Relogin', () => failed.value && reloadRecord())
  return { row: record, loading, failed, renew: reloadRecord }
}

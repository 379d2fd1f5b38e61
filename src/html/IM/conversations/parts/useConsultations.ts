import { shallowRef } from 'vue'
import { useService } from '@/script/api'
import { asText } from '@/script/loose'
import { isOn } from '@/script/parameters'
import type { ConsultationRecord } from '@/script/rows/chat'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'

/** The user's consultations, by the id of their discussion. The chat doesn't mark such discussions. */
export function useConsultations() {
  const { postList } = useService()
  const known = shallowRef(new Map<string, ConsultationRecord>())

  async function load() {
    if (!isOn('会诊消息')) return
    const ask = (HuiZhenZT: number) =>
      postList<ConsultationRecord>(
        'GetHuiZhenXXList',
        { YongHuGH: session('ZhiGongID'), HuiZhenZT },
        { progress: 'none' }
      )
    const [ongoing, ended] = await Promise.all([ask(0), ask(1)])
    if (!ongoing || !ended) return
    known.value = new Map([...ongoing, ...ended].map(row => [asText(row.HuiHuaID), row]))
  }
  let loading = load()
  const reload = () => (loading = load())
  const page = usePage()
  page.on('RefreshHuiZhenXX', reload)
  page.onShown(reload)

  return {
    known,
    /** Waits for a pending request if the consultation isn't known yet. */
    async of(discussion: string) {
      if (!known.value.has(discussion)) await loading
      return known.value.get(discussion)
    }
  }
}

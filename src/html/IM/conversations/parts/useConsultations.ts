import { shallowRef } from 'vue'
import { useService } from '@/script/api'
import { asText } from '@/script/serviceValue'
import { isParameterOn } from '@/script/parameters'
import type { ConsultationRecord } from '@/script/rows/chat'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'

/** The user's consultations, by the id of their discussion. The chat doesn't mark such discussions. */
export function useConsultations() {
  const { postList } = useService()
  const consultationByDiscussion = shallowRef(new Map<string, ConsultationRecord>())

  async function loadConsultations() {
    if (!isParameterOn('会诊消息')) return
    const loadRowsInState = (HuiZhenZT: number) =>
      postList<ConsultationRecord>(
        'GetHuiZhenXXList',
        { YongHuGH: session('ZhiGongID'), HuiZhenZT },
        { progress: 'none' }
      )
    const [ongoingRows, endedRows] = await Promise.all([loadRowsInState(0), loadRowsInState(1)])
    if (!ongoingRows || !endedRows) return
    // A discussion may serve again for a new consultation, which counts then.
    consultationByDiscussion.value = new Map(
      [...endedRows, ...ongoingRows].map(row => [asText(row.HuiHuaID), row])
    )
  }
  let loadPromise = loadConsultations()
  const reload = () => (loadPromise = loadConsultations())
  const page = usePage()
  page.on('RefreshHuiZhenXX', reload)
  page.onShown(reload)

  return {
    consultationByDiscussion,
    /** Waits for a pending request if the consultation isn't known yet, but not long: the message may be urgent. */
    async findByDiscussion(discussionId: string) {
      if (!consultationByDiscussion.value.has(discussionId))
        await Promise.race([loadPromise, new Promise<void>(resolve => page.setTimeout(2000, resolve))])
      return consultationByDiscussion.value.get(discussionId)
    }
  }
}

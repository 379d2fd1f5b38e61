import { shallowRef } from 'vue'
import { M_alert, M_confirm } from '@/script/messages'
import { once } from '@/script/once'
import { usePage } from '@/shell/page'

/**
 * A booking or cancellation of two requests: the hospital's own, then the alliance's record of it. A step fails by
 * answering undefined; one that has succeeded is never sent again. `save()` answers what the first step gave once both
 * are done, and `halfDone` holds it after the second has failed. The window asks before it is left half done.
 */
export function useTwoSteps<First>(
  atHospital: () => Promise<First | undefined>,
  record: (first: First) => Promise<unknown>
) {
  const page = usePage()
  let first: First | undefined
  const halfDone = shallowRef<First>()
  let isRecorded = false
  const save = once(async () => {
    first ??= await atHospital()
    if (first === undefined) return
    isRecorded ||= (await record(first)) !== undefined
    halfDone.value = isRecorded ? undefined : first
    if (halfDone.value !== undefined && page.closed) M_alert('医院已受理，但记录未能保存。')
    return isRecorded ? first : undefined
  })
  page.onBack(async () => {
    const question = '医院已受理，但记录尚未保存，返回后无法补存。确定要返回吗？'
    if (halfDone.value === undefined || (await M_confirm(question))) page.closeWindow()
  })
  return { save, halfDone }
}

import { shallowRef } from 'vue'
import { oneAtATime } from '@/script/oneAtATime'
import type { PostOptions } from '@/script/post'
import { alert } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { asksToLeave } from '../form/asksToLeave'

/**
 * A booking or cancellation of two requests: the hospital's own, then the alliance's record of it. A step fails by
 * answering undefined; one that has succeeded is never sent again. `save()` answers what the first step gave once both
 * are done, and `halfDone` holds it after the second has failed. The window asks before it is left half done,
 * or with entries that were not sent.
 */
export function useTwoSteps<First>(
  atHospital: () => Promise<First | undefined>,
  record: (first: First, options: PostOptions) => Promise<unknown>,
  /** `receipt`: what the user needs of the first answer, who may never see the page again. */
  { receipt, isBegun }: { receipt?: (first: First) => string; isBegun?: () => boolean } = {}
) {
  const page = usePage()
  let first: First | undefined
  const halfDone = shallowRef<First>()
  let isRecorded = false
  const save = oneAtATime(async () => {
    first ??= await atHospital()
    if (first === undefined) return
    const unclear = `医院已受理，但预约记录未能保存。${receipt?.(first) ?? ''}`
    isRecorded ||= (await record(first, { progress: 'modal', unclear })) !== undefined
    halfDone.value = isRecorded ? undefined : first
    if (halfDone.value !== undefined && page.closed) alert({ title: '错误提示', text: unclear })
    return isRecorded ? first : undefined
  })
  asksToLeave(
    () => (halfDone.value === undefined ? '申请尚未提交' : '医院已受理，但预约记录尚未保存，返回后无法补存'),
    () => halfDone.value !== undefined || !!isBegun?.()
  )
  return { save, halfDone }
}

import { shallowRef } from 'vue'
import { oneAtATime } from '@/script/oneAtATime'
import type { PostOptions } from '@/script/post'
import { alert } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { warnUnsaved } from '../form/warnUnsaved'

/**
 * Saves a booking or cancellation in two steps: at the hospital, then in the records of the alliance. A step that
 * answers undefined has failed; one that has succeeded is never sent again. `save()` returns the hospital's answer
 * once both steps are done. `halfDone` holds that answer if the second step has failed. Leaving the window must be
 * confirmed then, and while `isBegun` returns true.
 */
export function useTwoSteps<First>(
  atHospital: () => Promise<First | undefined>,
  record: (first: First, options: PostOptions) => Promise<unknown>,
  /** `receipt`: what the user needs to know of the hospital's answer if the second step fails. */
  { receipt, isBegun }: { receipt?: (first: First) => string; isBegun?: () => boolean } = {}
) {
  const page = usePage()
  let first: First | undefined
  const halfDone = shallowRef<First>()
  let isRecorded = false
  const save = oneAtATime(async () => {
    first ??= await atHospital()
    if (first === undefined) return
    const unknownOutcomeText = `医院已受理，但预约记录未能保存。${receipt?.(first) ?? ''}`
    isRecorded ||= (await record(first, { progress: 'modal', unknownOutcomeText })) !== undefined
    halfDone.value = isRecorded ? undefined : first
    if (halfDone.value !== undefined && page.closed) alert({ title: '错误提示', text: unknownOutcomeText })
    return isRecorded ? first : undefined
  })
  warnUnsaved(
    () => (halfDone.value === undefined ? '申请尚未提交' : '医院已受理，但预约记录尚未保存，返回后无法补存'),
    () => halfDone.value !== undefined || !!isBegun?.()
  )
  return { save, halfDone }
}

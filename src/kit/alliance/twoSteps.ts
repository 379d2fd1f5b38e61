import { shallowRef } from 'vue'
import { once } from '@/script/once'
import { usePage } from '@/shell/page'

/**
 * A booking or cancellation of two requests: the hospital's own, then the alliance's record of it. `save()` answers
 * what the first step gave once both are done. A step fails by answering undefined; a step that has succeeded is never
 * sent again. `first` holds the first answer, `halfDone` only after the second step has failed. The window can't be left
 * between the two.
 */
export function useTwoSteps<First>(
  atHospital: () => Promise<First | undefined>,
  record: (first: First) => Promise<unknown>
) {
  const page = usePage()
  const first = shallowRef<First>()
  const halfDone = shallowRef<First>()
  let isRecorded = false
  const save = once(async () => {
    first.value ??= await atHospital()
    if (first.value === undefined) return
    isRecorded ||= (await record(first.value)) !== undefined
    halfDone.value = isRecorded ? undefined : first.value
    return isRecorded ? first.value : undefined
  })
  page.onBack(() => save.busy || page.closeWindow())
  return { save, first, halfDone }
}

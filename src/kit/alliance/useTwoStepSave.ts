import { shallowRef } from 'vue'
import { createStepRunner, oneAtATime } from '@/script/oneAtATime'
import type { PostOptions } from '@/script/post'
import { alert } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { warnUnsaved } from '../form/warnUnsaved'

/**
 * Saves a booking or cancellation in two steps: at the hospital, then in the records of the alliance. A step that
 * answers undefined has failed; one that has succeeded is never sent again. `save()` returns the hospital's answer
 * once both steps are done. `unrecordedAnswer` holds that answer if the second step has failed. Leaving the window
 * must be confirmed then, and while `hasUnsavedInput` returns true.
 */
export function useTwoStepSave<Answer>(
  saveAtHospital: () => Promise<Answer | undefined>,
  saveInAlliance: (hospitalAnswer: Answer, options: PostOptions) => Promise<unknown>,
  /** `receiptTextOf`: what the user needs to know of the hospital's answer if the second step fails. */
  {
    receiptTextOf,
    hasUnsavedInput
  }: { receiptTextOf?: (hospitalAnswer: Answer) => string; hasUnsavedInput?: () => boolean } = {}
) {
  const page = usePage()
  const runStep = createStepRunner()
  const unrecordedAnswer = shallowRef<Answer>()
  const save = oneAtATime(async () => {
    const hospitalAnswer = await runStep('hospital', saveAtHospital)
    if (hospitalAnswer === undefined) return
    const unrecordedText = `医院已受理，但预约记录未能保存。${receiptTextOf?.(hospitalAnswer) ?? ''}`
    const options = { progress: 'modal', unknownOutcomeText: unrecordedText } as const
    const isRecorded =
      (await runStep('alliance', () => saveInAlliance(hospitalAnswer, options))) !== undefined
    unrecordedAnswer.value = isRecorded ? undefined : hospitalAnswer
    if (isRecorded) return hospitalAnswer
    if (page.closed) alert({ title: '错误提示', text: unrecordedText })
  })
  warnUnsaved(
    () =>
      unrecordedAnswer.value === undefined
        ? '申请尚未提交'
        : '医院已受理，但预约记录尚未保存，返回后无法补存',
    () => unrecordedAnswer.value !== undefined || !!hasUnsavedInput?.()
  )
  return { save, unrecordedAnswer }
}

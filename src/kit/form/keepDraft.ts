import { watch } from 'vue'
import { asText, type ServiceValue } from '@/script/serviceValue'
import { M_alert } from '@/script/messages'
import { signedInUserId } from '@/script/session'
import type { Page } from '@/shell/page'
import { storage } from '@/shell/storage'
import { resumeContext, contextOf } from '@/shell/tapContext'
import { isBabyAge } from '../record/newborn'

export interface Draft {
  form: object
  /** The form as it was loaded. If the record has changed since, the draft isn't restored. */
  begun: string
  at: number
}

/** When the app started. Later drafts belong to forms that are still open. */
const appStartedAt = Date.now()
/** A working shift. */
const maxDraftAge = 12 * 3_600_000

type PatientFields = Partial<Record<'病人ID' | '病人姓名' | '婴儿ID' | '年龄', ServiceValue>>

/** Identifies a patient. A newborn may share its mother's admission and name, and twins may share each other's. */
export const patientIdentityOf = ({ 病人ID, 病人姓名, 婴儿ID, 年龄 }: PatientFields): ServiceValue[] => [
  病人ID,
  病人姓名,
  asText(婴儿ID) || '0',
  isBabyAge(年龄) ? '婴儿' : ''
]

/**
 * Keeps what is typed in a form, because a phone short of memory may end the app while another app is in front,
 * often the camera. The text is restored when the form is opened for the same `id` again. Call
 * `keepDraft(page, form, patientIdentityOf(patient))` once the form has loaded. Without an id nothing is kept.
 *
 * Call the returned function after a save, because the page may stay open for long. If the user can go on editing
 * there, pass what was saved.
 */
export function keepDraft<Form extends object>(
  page: Page,
  form: Form,
  [id, ...otherDetails]: ServiceValue[]
) {
  if (!asText(id)) return (_saved?: Form) => {}
  // A service may send an id as a number in one list and as a text in another.
  const identity = [id, ...otherDetails].map(asText)
  const draftKey = `typed ${JSON.stringify([signedInUserId(), page.path, ...identity])}` as const
  let unchangedJson = JSON.stringify(form)
  const storedDraft = storage.get(draftKey)
  /** What was typed when the phone ended the app. */
  const leftDraft = storedDraft && storedDraft.at < appStartedAt ? storedDraft : undefined
  /** When this page last stored its draft. Another page for the same patient may have replaced it since. */
  let draftStoredAt = leftDraft?.at
  const removeDraft = () => {
    if (storage.get(draftKey)?.at === draftStoredAt) storage.remove(draftKey)
  }
  const storeDraft = () => {
    if (JSON.stringify(form) === unchangedJson) removeDraft()
    else storage.set(draftKey, { form, begun: unchangedJson, at: (draftStoredAt = Date.now()) })
  }
  // With `post`, a page that this one replaces has already closed and removed its draft.
  const stopWatching = watch(form, storeDraft, { flush: 'post' })
  const discardDraft = () => {
    stopWatching()
    removeDraft()
  }
  page.onClose(discardDraft)
  if (leftDraft?.begun === unchangedJson && leftDraft.at > Date.now() - maxDraftAge) {
    Object.assign(form, leftDraft.form)
    void resumeContext(contextOf(page))
      .then(() => page.untilInFront())
      .then(() => M_alert('已恢复上次离开时的内容，如已提交请勿重复提交'))
  }
  return (savedForm?: Form) => {
    if (!savedForm || page.closed) return discardDraft()
    unchangedJson = JSON.stringify(savedForm)
    storeDraft()
  }
}

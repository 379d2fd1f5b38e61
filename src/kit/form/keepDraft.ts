import { watch } from 'vue'
import { asText, type Loose } from '@/script/loose'
import { M_alert } from '@/script/messages'
import { signedInUser } from '@/script/session'
import type { Page } from '@/shell/page'
import { storage } from '@/shell/storage'
import { resumeTurn, turnOf } from '@/shell/turn'
import { isBabyAge } from '../record/newborn'

export interface Draft {
  form: object
  /** The form as it was loaded. If the record has changed since, the draft isn't restored. */
  begun: string
  at: number
}

/** When the app started. Later drafts belong to forms that are still open. */
const start = Date.now()
/** A working shift. */
const maxAge = 12 * 3_600_000

type PatientFields = Partial<Record<'病人ID' | '病人姓名' | '婴儿ID' | '年龄', Loose>>

/** Identifies a patient. A newborn may share its mother's admission and name, and twins may share each other's. */
export const identityOf = ({ 病人ID, 病人姓名, 婴儿ID, 年龄 }: PatientFields): Loose[] => [
  病人ID,
  病人姓名,
  asText(婴儿ID) || '0',
  isBabyAge(年龄) ? '婴儿' : ''
]

/**
 * Keeps what is typed in a form, because a phone short of memory may end the app while another app is in front,
 * often the camera. The text is restored when the form is opened for the same `id` again. Call
 * `keepDraft(page, form, identityOf(patient))` once the form has loaded. Without an id nothing is kept.
 *
 * Call the returned function after a save, because the page may stay open for long. If the user can go on editing
 * there, pass what was saved.
 */
export function keepDraft<Form extends object>(page: Page, form: Form, [id, ...about]: Loose[]) {
  if (!asText(id)) return (_saved?: Form) => {}
  // A service may send an id as a number in one list and as a text in another.
  const subject = [id, ...about].map(asText)
  const key = `typed ${JSON.stringify([signedInUser(), page.path, ...subject])}` as const
  let begun = JSON.stringify(form)
  const draft = storage.get(key)
  /** When this page last stored its draft. Another page for the same patient may have replaced it since. */
  let at = draft && draft.at < start ? draft.at : undefined
  const drop = () => {
    if (storage.get(key)?.at === at) storage.remove(key)
  }
  const keep = () => {
    if (JSON.stringify(form) === begun) drop()
    else storage.set(key, { form, begun, at: (at = Date.now()) })
  }
  // With `post`, a page that this one replaces has already closed and removed its draft.
  const stop = watch(form, keep, { flush: 'post' })
  const forget = () => {
    stop()
    drop()
  }
  page.onClose(forget)
  if (draft?.begun === begun && draft.at < start && draft.at > Date.now() - maxAge) {
    Object.assign(form, draft.form)
    void resumeTurn(turnOf(page))
      .then(() => page.inFront())
      .then(() => M_alert('已恢复上次离开时的内容，如已提交请勿重复提交'))
  }
  return (saved?: Form) => {
    if (!saved || page.closed) return forget()
    begun = JSON.stringify(saved)
    keep()
  }
}

import { watch } from 'vue'
import { asText, type Loose } from '@/script/loose'
import { M_alert } from '@/script/messages'
import { whoIsIn } from '@/script/session'
import type { Page } from '@/shell/page'
import { storage } from '@/shell/storage'
import { takeTurn, turnOf } from '@/shell/turn'
import { isBabyAge } from '../record/newborn'

interface Typed {
  form: object
  /** The form as it began: over anything newer, what was typed doesn't come back. */
  begun: string
  at: number
}

/** What is typed from now on belongs to a form that is still open. */
const start = Date.now()
const shift = 12 * 3_600_000

type Subject = Partial<Record<'病人ID' | '病人姓名' | '婴儿ID' | '年龄', Loose>>

/** Whom a form is about: a newborn may share its mother's admission and name, and a twin the other's. */
export const subjectOf = ({ 病人ID, 病人姓名, 婴儿ID, 年龄 }: Subject): Loose[] => [
  asText(病人ID),
  病人姓名,
  asText(婴儿ID) || '0',
  isBabyAge(年龄) ? '婴儿' : ''
]

/**
 * A phone short of memory ends the app while another one is in front, often already the camera that takes a picture for
 * the form. Who opens the form again for the same `id` finds in it what they had typed:
 * `comesBack(page, form, subjectOf(patient))`, once the form has loaded. Without an id nothing is kept.
 *
 * A save calls the returned function, since its page may stay open for long. Where the same record is written on there, it
 * hands over what it has saved.
 */
export function comesBack<Form extends object>(page: Page, form: Form, [id, ...about]: Loose[]) {
  if (!asText(id)) return (_saved?: Form) => {}
  const key = `typed ${JSON.stringify([whoIsIn(), page.path, id, ...about])}`
  let begun = JSON.stringify(form)
  const left = storage.get<Typed>(key)
  /** When this page has kept something last: another one may write for the same patient. */
  let at = left && left.at < start ? left.at : undefined
  const drop = () => {
    if (storage.get<Typed>(key)?.at === at) storage.remove(key)
  }
  const keep = () => {
    if (JSON.stringify(form) === begun) drop()
    else storage.set(key, { form, begun, at: (at = Date.now()) })
  }
  // A page whose place this one takes ends first, and removes what it has kept.
  const stop = watch(form, keep, { flush: 'post' })
  const forget = () => {
    stop()
    drop()
  }
  page.onClose(forget)
  if (left?.begun === begun && left.at < start && left.at > Date.now() - shift) {
    Object.assign(form, left.form)
    void takeTurn(turnOf(page))
      .then(() => page.inFront())
      .then(() => M_alert('已恢复上次离开时的内容，如已提交请勿重复提交'))
  }
  return (saved?: Form) => {
    if (!saved || page.closed) return forget()
    begun = JSON.stringify(saved)
    keep()
  }
}

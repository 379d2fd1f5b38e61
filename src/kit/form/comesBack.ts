import { watch } from 'vue'
import { asText, type Loose } from '@/script/loose'
import { M_alert } from '@/script/messages'
import { whoIsIn } from '@/script/session'
import type { Page } from '@/shell/page'
import { storage } from '@/shell/storage'

interface Typed {
  form: object
  /** The form as it began: over anything newer, what was typed doesn't come back. */
  begun: string
  at: number
}

/** What is typed from now on belongs to a form that is still open. */
const start = Date.now()
const shift = 12 * 3_600_000

/**
 * A phone short of memory ends the app while another one is in front, often already the camera that takes a picture for
 * the form. Who opens the form again for the same `id` finds in it what they had typed:
 * `comesBack(page, form, [BingRenID, BingRenXM])`, once the form has loaded. The name tells a newborn from its mother;
 * without an id nothing is kept. A save that adds a record calls the returned function: its page may stay open for long.
 */
export function comesBack(page: Page, form: object, [id, ...about]: Loose[]): () => void {
  if (!asText(id)) return () => {}
  const key = `typed ${JSON.stringify([whoIsIn(), page.path, id, ...about])}`
  const begun = JSON.stringify(form)
  const left = storage.get<Typed>(key)
  const stop = watch(form, () => {
    if (JSON.stringify(form) === begun) storage.remove(key)
    else storage.set(key, { form, begun, at: Date.now() })
  })
  const forget = () => {
    stop()
    storage.remove(key)
  }
  page.onClose(forget)
  if (left?.begun === begun && left.at < start && left.at > Date.now() - shift) {
    Object.assign(form, left.form)
    void M_alert('已恢复上次离开时的内容，如已提交请勿重复提交')
  }
  return forget
}

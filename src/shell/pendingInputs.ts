import { alert } from './dialogs'
import type { Page } from './page'

/**
 * Alerts that a closed page was not saved. `about` is the page's heading. Leave it out after a request, because the
 * alert then adds the heading itself.
 */
export const alertClosedUnsaved = (about?: string) =>
  void alert({ title: '提示', text: [about, '页面已关闭，没有保存'].filter(Boolean).join('：') })

/**
 * `page.saving` for a step that needs its page open, such as a read within a save. A user who leaves is told that
 * nothing was saved, and the promise never resolves.
 */
export async function savingWhileOpen<T>(page: Page, step: Promise<T>): Promise<T> {
  const about = page.heading
  let isDone = false
  page.onClose(() => isDone || alertClosedUnsaved(about))
  const answer = await page.saving(step).finally(() => (isDone = true))
  return page.closed ? new Promise(() => {}) : answer
}

/**
 * Makes a save wait for something that is still being added to a form. The save first calls `end`, which may stop a
 * dictation. If `adding` resolves to false or rejects, nothing is saved.
 */
export function finishBeforeSave(page: Page, adding: Promise<unknown>, end?: () => void): void {
  const { pendingInputs } = page.host
  const closed = new Promise<false>(resolve => page.onClose(() => resolve(false)))
  const isAdded = Promise.race([adding, closed]).then(
    answer => answer !== false,
    () => false
  )
  const input = { isAdded, end }
  pendingInputs.add(input)
  void isAdded.then(() => pendingInputs.delete(input))
}

/** Waits for all that is being added to the forms of the page's window. False when something was not added. */
async function waitForInputs(page: Page): Promise<boolean> {
  const { pendingInputs } = page.host
  const release = page.holdForSave()
  let isComplete = true
  for (const { end } of pendingInputs) end?.()
  for (const { isAdded } of pendingInputs) {
    page.showProgress({ text: '请稍候...' })
    isComplete = (await isAdded) && isComplete
  }
  release()
  page.hideProgress()
  return isComplete && !page.closed
}

/** Waits until the forms are complete; returns undefined when they already are. */
export const completeForms = (page: Page) => (page.host.pendingInputs.size ? waitForInputs(page) : undefined)

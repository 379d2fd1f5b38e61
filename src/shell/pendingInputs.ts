import { alert } from './dialogs'
import type { Page } from './page'

/**
 * Alerts that a closed page was not saved. Leave out the page's `heading` after a request, because the
 * alert then adds it itself.
 */
export const alertPageNotSaved = (heading?: string) =>
  void alert({ title: '提示', text: [heading, '页面已关闭，没有保存'].filter(Boolean).join('：') })

/**
 * `page.trackSave` for a step that needs its page open, such as a read within a save. A user who leaves is told that
 * nothing was saved, and the promise never resolves.
 */
export async function trackSaveWhileOpen<T>(page: Page, runningStep: Promise<T>): Promise<T> {
  const heading = page.heading
  let isDone = false
  page.onClose(() => isDone || alertPageNotSaved(heading))
  const answer = await page.trackSave(runningStep).finally(() => (isDone = true))
  return page.closed ? new Promise(() => {}) : answer
}

/**
 * Makes a save wait for something that is still being added to a form. The save first calls `end`, which may stop a
 * dictation. If `addition` resolves to false or rejects, nothing is saved.
 */
export function finishBeforeSave(page: Page, addition: Promise<unknown>, end?: () => void): void {
  const { pendingInputs } = page.hostWindow
  const whenClosed = new Promise<false>(resolve => page.onClose(() => resolve(false)))
  const whenAdded = Promise.race([addition, whenClosed]).then(
    result => result !== false,
    () => false
  )
  const input = { whenAdded, end }
  pendingInputs.add(input)
  void whenAdded.then(() => pendingInputs.delete(input))
}

/** Waits for all that is being added to the forms of the page's window. False when something was not added. */
async function waitForInputs(page: Page): Promise<boolean> {
  const { pendingInputs } = page.hostWindow
  const release = page.holdForSave()
  let isComplete = true
  for (const { end } of pendingInputs) end?.()
  for (const { whenAdded } of pendingInputs) {
    page.showProgress({ text: '请稍候...' })
    isComplete = (await whenAdded) && isComplete
  }
  release()
  page.hideProgress()
  return isComplete && !page.closed
}

/** Waits until the forms are complete; returns undefined when they already are. */
export const finishPendingInputs = (page: Page) =>
  page.hostWindow.pendingInputs.size ? waitForInputs(page) : undefined

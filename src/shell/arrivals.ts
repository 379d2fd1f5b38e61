import { alert } from './dialogs'
import type { Page } from './page'

/** Tells why a save can't go on: its window has been left. After a request the message names that window by itself. */
export const tellLeft = (about?: string) =>
  void alert({ title: '提示', text: [about, '页面已关闭，没有保存'].filter(Boolean).join('：') })

/**
 * `page.saving` for a step that can't go on without its page, as what is read within a save: whoever leaves is told so,
 * and nothing follows.
 */
export async function savingHere<T>(page: Page, step: Promise<T>): Promise<T> {
  const about = page.heading
  let isDone = false
  page.onClose(() => isDone || tellLeft(about))
  const answer = await page.saving(step).finally(() => (isDone = true))
  return page.closed ? new Promise(() => {}) : answer
}

/** Something is on its way into a form: a save first ends it and waits for it. False, or an error: it won't come. */
export function awaitArrival(page: Page, arrival: Promise<unknown>, end?: () => void): void {
  const { arrivals } = page.host
  const left = new Promise<false>(resolve => page.onClose(() => resolve(false)))
  const arrived = Promise.race([arrival, left]).then(
    answer => answer !== false,
    () => false
  )
  const one = { arrived, end }
  arrivals.add(one)
  void arrived.then(() => arrivals.delete(one))
}

/** Waits until the forms of the page's window are complete. False when something didn't arrive. */
async function allArrived(page: Page): Promise<boolean> {
  const { arrivals } = page.host
  const release = page.holdForSave()
  let isComplete = true
  for (const { end } of arrivals) end?.()
  for (const { arrived } of arrivals) {
    page.showProgress({ text: '请稍候...' })
    isComplete = (await arrived) && isComplete
  }
  release()
  page.hideProgress()
  return isComplete && !page.closed
}

/** The same; nothing when they are complete already. */
export const completeForms = (page: Page) => (page.host.arrivals.size ? allArrived(page) : undefined)

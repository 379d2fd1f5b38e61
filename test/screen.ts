import { beforeEach, expect, onTestFinished, vi } from 'vitest'
import { page as screen, type Locator } from 'vitest/browser'
import { topWindow } from '@/shell/windows'

/** A text must be the button's whole name. */
export const button = (name: string | RegExp) => screen.getByRole('button', { name, exact: true })
/** Of several buttons with that name, the last one, which is in the window on top. */
export const lastButton = (name: string | RegExp) => button(name).last()
/** A text may be any part of the button's name. */
export const buttonWith = (name: string | RegExp) => screen.getByRole('button', { name })
export const tab = (name: string | RegExp) => screen.getByRole('tab', { name })
export const row = (text: string) => screen.getByRole('listitem').filter({ hasText: text })
export const text = (words: string) => screen.getByText(words, { exact: true })

export const fill = (placeholder: string, text: string) =>
  screen.getByPlaceholder(placeholder).last().fill(text)

export const shows = (text: string) => expect.element(screen.getByText(text).last()).toBeVisible()
export const isOnTop = (name: string) => expect.poll(() => topWindow().name).toBe(name)

const flashed: string[] = []
new MutationObserver(changes => {
  for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes]))
    if (node instanceof Element && node.matches('.toast, [role=alert]')) flashed.push(node.textContent)
}).observe(document, { childList: true, subtree: true })
beforeEach(() => void flashed.splice(0))

/** Waits for a toast or alert, also one that has gone: on a busy machine it may end before the tap returns. */
export async function flashes(text: string) {
  await expect.poll(() => flashed).toContainEqual(expect.stringContaining(text))
  flashed.splice(0, flashed.findIndex(one => one.includes(text)) + 1)
}

/** Makes the phone's speech recognition answer with this text, as soon as it is stopped. */
export function recogniseAs(transcript: string) {
  class Recognition {
    onresult!: (event: object) => void
    onend!: () => void
    start() {}
    stop() {
      this.onresult({ results: [[{ transcript }]] })
      this.onend()
    }
  }
  vi.stubGlobal('SpeechRecognition', Recognition)
  onTestFinished(() => void vi.unstubAllGlobals())
}

export async function tap(...names: (string | RegExp)[]) {
  for (const name of names) await lastButton(name).click()
}

/** The phone's own back key. */
export function pressBack() {
  history.back()
  return new Promise(resolve => addEventListener('popstate', resolve, { once: true }))
}

/** Waits for the message with this text and taps one of its buttons. */
export const answerMessage = (text: string, name = '确定') =>
  screen.getByRole('alertdialog').filter({ hasText: text }).getByRole('button', { name, exact: true }).click()

/** An ordinary click may return after a result that lasts only a moment. */
export async function tapByScript(target: Locator) {
  await expect.element(target).toBeEnabled()
  ;(target.element() as HTMLElement).click()
}

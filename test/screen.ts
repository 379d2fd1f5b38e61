import { expect } from 'vitest'
import { page as screen } from 'vitest/browser'
import { topWindow } from '@/shell/windows'

/** A text names a button whole. */
export const button = (name: string | RegExp) => screen.getByRole('button', { name, exact: true })
export const tab = (name: string | RegExp) => screen.getByRole('tab', { name })
export const row = (text: string) => screen.getByRole('listitem').filter({ hasText: text })

export const shows = (text: string) => expect.element(screen.getByText(text).last()).toBeVisible()
export const isOnTop = (name: string) => expect.poll(() => topWindow().name).toBe(name)

/** Taps buttons one after the other; of several with one name the last, which is in the window on top. */
export async function tap(...names: (string | RegExp)[]) {
  for (const name of names) await button(name).last().click()
}

/** The phone's own back key. */
export function pressBack() {
  history.back()
  return new Promise(resolve => addEventListener('popstate', resolve, { once: true }))
}

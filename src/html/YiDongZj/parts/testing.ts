import { expect } from 'vitest'
import { page as screen } from 'vitest/browser'
import { dialogs } from '@/shell/dialogs'
import { topWindow } from '@/shell/windows'

/** The one in the window on top. */
export const button = (name: string | RegExp) => screen.getByRole('button', { name, exact: true }).last()

export const opened = (name: string) => expect.poll(() => topWindow().name).toBe(name)

/** Waits for the dialog with this text or title, and taps one of its buttons after typing. */
export async function answer(asked: string, choice = '确定', typed = '') {
  await expect.poll(() => [dialogs[0]?.title, dialogs[0]?.text]).toContain(asked)
  const [dialog] = dialogs
  expect(dialog.buttons).toContain(choice)
  dialog.answer(dialog.buttons.indexOf(choice), typed)
}

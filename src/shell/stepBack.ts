import { watch } from 'vue'
import { confirm, dialogs } from './dialogs'
import { goBack, topPanel, topWindow, type Window } from './windows'

/** What a step back would close. */
export const onTop = () => dialogs[0] ?? topPanel(topWindow())?.on ?? topWindow()
export const hasOver = (window: Window) => !!dialogs.length || !!topPanel(window)

/** Closes what lies on top: a dialog, a panel, then the window. A save is not left unasked: if it fails, what was typed is lost. */
export async function stepBack() {
  const dialog = dialogs[0]
  if (dialog) return dialog.answer(-1, '')
  const window = topWindow()
  const panel = topPanel(window)
  if (panel) return panel.close()
  if (!window.saves) goBack(window)
  else if (await mayLeave(window)) goBack(window, true)
}

/** The question ends with the save. */
export async function mayLeave(window: Window, title?: string) {
  const answer = confirm({
    title,
    text: '正在保存。离开后会告知结果，但未能保存的内容无法找回。',
    buttons: ['离开', '等待']
  })
  const question = dialogs.at(-1)!
  const stop = watch(
    () => window.saves,
    saves => saves || question.answer(-1, ''),
    { flush: 'sync' }
  )
  return (await answer.finally(stop)) === 0
}

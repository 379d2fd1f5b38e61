import { watch } from 'vue'
import { dialogs, openQuestion } from './dialogs'
import { goBack, topPanel, topWindow, type AppWindow } from './windows'

/** What a step back would close: a dialog, panel or window. */
export const topLayer = () => dialogs[0] ?? topPanel(topWindow())?.owner ?? topWindow()
export const hasOverlay = (window: AppWindow) => !!dialogs.length || !!topPanel(window)

/** Closes the dialog, panel or window on top. During a save it asks first: typed text is lost if the save fails. */
export async function stepBack() {
  const dialog = dialogs[0]
  if (dialog) return dialog.answer(-1, '')
  const window = topWindow()
  const panel = topPanel(window)
  if (panel) return panel.close()
  if (!window.pendingSaveCount) goBack(window)
  else if (await confirmLeaving(window)) goBack(window, true)
}

/** Asks whether to leave a window that is saving. The question closes when the save has ended. */
export async function confirmLeaving(window: AppWindow, title?: string) {
  const question = openQuestion({
    title,
    text: '正在保存。离开后会告知结果，但未能保存的内容无法找回。',
    buttons: ['离开', '等待']
  })
  const stopWatching = watch(
    () => window.pendingSaveCount,
    saveCount => saveCount || question.answer(-1, ''),
    { flush: 'sync' }
  )
  return (await question.whenAnswered.finally(stopWatching)).buttonIndex === 0
}

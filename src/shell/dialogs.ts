import { shallowReactive, type Component } from 'vue'
import {
  countShownMessage,
  currentContext,
  followsLatestTap,
  headingIfBehind,
  setContext,
  whenInFront
} from './tapContext'

export interface Dialog {
  id: number
  kind: 'message' | 'sheet'
  title?: string
  text?: string
  buttons: string[]
  /** Position of the button to draw in red. */
  redIndex?: number
  /** Position of the entry that is selected so far. */
  chosenIndex?: number
  cancelText?: string
  input?: { type: 'text' | 'number' | 'password'; value: string; hint?: string }
  /** What fills the sheet in place of buttons. */
  content?: { component: Component; props: object }
  /** Stays open when another window comes to the front. */
  staysOpen?: boolean
  /** Only tells something: an equal one isn't added while it is open. */
  isAlert?: boolean
  /** For a message that comes by itself: a user who is typing keeps the cursor and the word being composed. */
  keepsUserFocus: boolean
  answer: (buttonIndex: number, text: string) => void
  whenAnswered: Promise<{ buttonIndex: number; text: string }>
}

/** Open dialogs in order; only the first is shown. */
export const dialogs: Dialog[] = shallowReactive([])
export const toasts: { id: number; text: string; placement: 'bottom' | 'middle'; title?: string }[] =
  shallowReactive([])

let lastId = 0

/** The dialog opens at once if it `staysOpen`, otherwise when the window that asks is in front. */
function showDialog(options: Omit<Dialog, 'id' | 'keepsUserFocus' | 'answer' | 'whenAnswered'>): Dialog {
  const context = currentContext()
  let resolveAnswer: (answer: { buttonIndex: number; text: string }) => void
  // Not copied, because the text of an alert is a getter.
  const dialog: Dialog = Object.assign(options, {
    id: ++lastId,
    keepsUserFocus: options.kind === 'message' && !options.input && !followsLatestTap(),
    answer(buttonIndex: number, text: string) {
      // The dialog may have closed already, as a question about a running save does when the save ends.
      if (!dialogs.includes(dialog)) return
      dialogs.splice(dialogs.indexOf(dialog), 1)
      if (context) setContext(context)
      resolveAnswer({ buttonIndex, text })
    },
    whenAnswered: new Promise<{ buttonIndex: number; text: string }>(resolve => (resolveAnswer = resolve))
  })
  const openDialog = () => void dialogs.push(dialog)
  if (dialog.staysOpen) openDialog()
  else whenInFront(openDialog)
  return dialog
}

/**
 * Dismisses the open questions when another window comes to the front, or when the one in front starts afresh, maybe
 * for another patient. The questions are about what was in front before.
 */
export function withdrawQuestions(): void {
  const context = currentContext()
  for (const dialog of dialogs.filter(({ staysOpen }) => !staysOpen)) dialog.answer(-1, '')
  // Each answer has set the context of its question.
  setContext(context)
}

export interface AlertOptions {
  title?: string
  text?: string
  buttonText?: string
}

/** Resolves when the message is dismissed. Until then an equal one isn't added, however often a poll fails. */
export async function alert(message: string | AlertOptions): Promise<void> {
  const { title, text, buttonText = '确定' } = typeof message === 'string' ? { text: message } : message
  countShownMessage()
  const context = currentContext()
  const composeText = () => [context && headingIfBehind(context), text].filter(Boolean).join('：')
  const equalOpenAlert = dialogs.find(
    dialog => dialog.isAlert && dialog.title === title && dialog.text === composeText()
  )
  const dialog =
    equalOpenAlert ??
    showDialog({
      kind: 'message',
      title,
      // Computed anew each time, as a push may lead to another patient before the message is read.
      get text() {
        return composeText()
      },
      buttons: [buttonText],
      isAlert: true,
      staysOpen: true
    })
  await dialog.whenAnswered
}

type QuestionOptions = Partial<Pick<Dialog, 'title' | 'text' | 'buttons' | 'staysOpen'>>

/** `confirm` for code that may have to close the question itself. */
export const openQuestion = ({ buttons = ['取消', '确定'], ...otherOptions }: QuestionOptions): Dialog =>
  showDialog({ kind: 'message', buttons, ...otherOptions })

/** Position of the tapped button; -1 when dismissed without one. */
export async function confirm(options: QuestionOptions): Promise<number> {
  return (await openQuestion(options).whenAnswered).buttonIndex
}

export function prompt(
  options: Partial<Pick<Dialog, 'title' | 'text' | 'buttons'> & NonNullable<Dialog['input']>>
): Dialog['whenAnswered'] {
  const { value = '', hint, type = 'text', buttons = ['取消', '确定'], ...otherOptions } = options
  return showDialog({ kind: 'message', buttons, input: { type, value, hint }, ...otherOptions }).whenAnswered
}

/** Position of the tapped entry; -1 for the cancel button and a tap outside. */
export async function showActionSheet(
  options: Pick<Dialog, 'title' | 'buttons' | 'cancelText' | 'redIndex' | 'chosenIndex'>
): Promise<number> {
  return (await showDialog({ kind: 'sheet', cancelText: '取消', ...options }).whenAnswered).buttonIndex
}

/** A sheet filled by a component, which emits `answer` with a text or `cancel`; undefined when cancelled. */
export async function askInSheet(
  component: Component,
  props: { title?: string }
): Promise<string | undefined> {
  const content = { component, props }
  const sheet = showDialog({ kind: 'sheet', title: props.title, buttons: [], content })
  const { buttonIndex, text } = await sheet.whenAnswered
  return buttonIndex < 0 ? undefined : text
}

/** A short message that takes no touches and outlives the page that shows it. */
export function toast(
  text: string,
  durationMs = 2000,
  placement: 'bottom' | 'middle' = 'bottom',
  title?: string
): void {
  countShownMessage()
  const id = ++lastId
  // Each place shows one: a list that can't be loaded doesn't hide the success of the save before it.
  const replacedIndex = toasts.findIndex(item => item.placement === placement)
  if (replacedIndex >= 0) toasts.splice(replacedIndex, 1)
  toasts.push({ id, text, placement, title: title ?? headingIfBehind() })
  setTimeout(() => {
    const index = toasts.findIndex(item => item.id === id)
    if (index >= 0) toasts.splice(index, 1)
  }, durationMs)
}

import { shallowReactive, type Component } from 'vue'
import { countMessage, currentTurn, followsLatestTap, headingIfBehind, setTurn, whenInFront } from './turn'

export interface Dialog {
  id: number
  kind: 'message' | 'sheet'
  title?: string
  text?: string
  buttons: string[]
  /** Position of the button to draw in red. */
  red?: number
  /** Position of the entry that is selected so far. */
  chosen?: number
  cancel?: string
  input?: { type: 'text' | 'number' | 'password'; value: string; hint?: string }
  /** What fills the sheet in place of buttons. */
  content?: { component: Component; props: object }
  /** Stays open when another window comes to the front. */
  stays?: boolean
  /** For a message that comes by itself: a user who is typing keeps the cursor and the word being composed. */
  leavesFocus: boolean
  answer: (button: number, text: string) => void
}

/** Open dialogs in order; only the first is shown. */
export const dialogs: Dialog[] = shallowReactive([])
export const toasts: { id: number; text: string; at: 'bottom' | 'middle'; title?: string }[] =
  shallowReactive([])

let lastId = 0

function show(
  options: Omit<Dialog, 'id' | 'answer' | 'leavesFocus'>
): Promise<{ button: number; text: string }> {
  return new Promise(resolve => {
    const turn = currentTurn()
    const dialog: Dialog = Object.assign(options, {
      id: ++lastId,
      leavesFocus: options.kind === 'message' && !options.input && !followsLatestTap(),
      answer(button: number, text: string) {
        // The dialog may have closed already, as a question about a running save does when the save ends.
        if (!dialogs.includes(dialog)) return
        dialogs.splice(dialogs.indexOf(dialog), 1)
        if (turn) setTurn(turn)
        resolve({ button, text })
      }
    })
    const push = () => void dialogs.push(dialog)
    if (dialog.stays) push()
    else whenInFront(push)
  })
}

/**
 * Dismisses the open questions when another window comes to the front, or when the one in front starts afresh, maybe
 * for another patient. The questions are about what was in front before.
 */
export function withdrawQuestions(): void {
  const turn = currentTurn()
  for (const dialog of dialogs.filter(({ stays }) => !stays)) dialog.answer(-1, '')
  setTurn(turn)
}

export interface AlertOptions {
  title?: string
  text?: string
  button?: string
}

const alerts = new WeakMap<Dialog, Promise<unknown>>()

/** Resolves when the message is dismissed. Until then an equal one isn't added, however often a poll fails. */
export async function alert(message: string | AlertOptions): Promise<void> {
  const { title, text, button = '确定' } = typeof message === 'string' ? { text: message } : message
  countMessage()
  const turn = currentTurn()
  const fullText = () => [turn && headingIfBehind(turn), text].filter(Boolean).join('：')
  const unread = dialogs.find(one => alerts.has(one) && one.title === title && one.text === fullText())
  if (unread) return void (await alerts.get(unread))
  const dismissed = show({
    kind: 'message',
    title,
    // Computed anew each time, as a push may lead to another patient before the message is read.
    get text() {
      return fullText()
    },
    buttons: [button],
    stays: true
  })
  alerts.set(dialogs.at(-1)!, dismissed)
  await dismissed
}

/** Position of the tapped button; -1 when dismissed without one. */
export async function confirm(
  options: Partial<Pick<Dialog, 'title' | 'text' | 'buttons' | 'stays'>>
): Promise<number> {
  const { buttons = ['取消', '确定'], ...rest } = options
  return (await show({ kind: 'message', buttons, ...rest })).button
}

export function prompt(
  options: Partial<Pick<Dialog, 'title' | 'text' | 'buttons'> & NonNullable<Dialog['input']>>
): Promise<{ button: number; text: string }> {
  const { value = '', hint, type = 'text', buttons = ['取消', '确定'], ...rest } = options
  return show({ kind: 'message', buttons, input: { type, value, hint }, ...rest })
}

/** Position of the tapped entry; -1 for the cancel button and a tap outside. */
export async function actionSheet(
  options: Pick<Dialog, 'title' | 'buttons' | 'cancel' | 'red' | 'chosen'>
): Promise<number> {
  return (await show({ kind: 'sheet', cancel: '取消', ...options })).button
}

/** A sheet filled by a component, which emits `answer` with a text or `cancel`; undefined when cancelled. */
export async function ask(component: Component, props: { title?: string }): Promise<string | undefined> {
  const content = { component, props }
  const { button, text } = await show({ kind: 'sheet', title: props.title, buttons: [], content })
  return button < 0 ? undefined : text
}

/** A short message that takes no touches and outlives the page that shows it. */
export function toast(text: string, ms = 2000, at: 'bottom' | 'middle' = 'bottom', title?: string): void {
  countMessage()
  const id = ++lastId
  toasts.splice(0, toasts.length, { id, text, at, title: title ?? headingIfBehind() })
  setTimeout(() => {
    const position = toasts.findIndex(one => one.id === id)
    if (position >= 0) toasts.splice(position, 1)
  }, ms)
}

import { shallowReactive, type Component } from 'vue'
import { aboutWhat, currentTurn, isAwaited, noteMessage, resume, whenInFront } from './turn'

export interface Dialog {
  id: number
  kind: 'message' | 'sheet'
  title?: string
  text?: string
  buttons: string[]
  /** Position of the button drawn as the dangerous one. */
  red?: number
  /** Position of the entry that holds now. */
  chosen?: number
  cancel?: string
  input?: { type: 'text' | 'number' | 'password'; value: string; hint?: string }
  /** What fills the sheet in place of buttons. */
  content?: { component: Component; props: object }
  /** It is about the app, not about the window in front, and stays whatever window comes. */
  stays?: boolean
  /** A message that comes by itself: whoever is writing keeps the cursor, and the word that the keyboard underlines. */
  isAside: boolean
  answer: (button: number, text: string) => void
}

/** Dialogs wait for one another; only the first is shown. */
export const dialogs: Dialog[] = shallowReactive([])
export const toasts: { id: number; text: string; at: 'bottom' | 'middle'; title?: string }[] =
  shallowReactive([])

let lastId = 0

function show(asked: Omit<Dialog, 'id' | 'answer' | 'isAside'>): Promise<{ button: number; text: string }> {
  return new Promise(resolve => {
    const turn = currentTurn()
    const dialog: Dialog = Object.assign(asked, {
      id: ++lastId,
      isAside: asked.kind === 'message' && !asked.input && !isAwaited(),
      answer(button: number, text: string) {
        // A question about a save ends with the save, and with its window.
        if (!dialogs.includes(dialog)) return
        dialogs.splice(dialogs.indexOf(dialog), 1)
        if (turn) resume(turn)
        resolve({ button, text })
      }
    })
    const push = () => void dialogs.push(dialog)
    if (dialog.stays) push()
    else whenInFront(push)
  })
}

/**
 * A question is about what the window in front shows. When another one takes its place, or it starts afresh for
 * another patient, the question counts as dismissed.
 */
export function withdrawQuestions(): void {
  const turn = currentTurn()
  for (const dialog of dialogs.filter(({ stays }) => !stays)) dialog.answer(-1, '')
  resume(turn)
}

export interface AlertOptions {
  title?: string
  text?: string
  button?: string
}

const alerts = new WeakMap<Dialog, Promise<unknown>>()

/** Ends when the user has dismissed it. What is still unread is not said again, however often a poll fails. */
export async function alert(message: string | AlertOptions): Promise<void> {
  const { title, text, button = '确定' } = typeof message === 'string' ? { text: message } : message
  noteMessage()
  const turn = currentTurn()
  const say = () => [turn && aboutWhat(turn), text].filter(Boolean).join('：')
  const twin = dialogs.find(one => alerts.has(one) && one.title === title && one.text === say())
  if (twin) return void (await alerts.get(twin))
  const dismissed = show({
    kind: 'message',
    title,
    // A push may lead to another patient before it is read.
    get text() {
      return say()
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
  noteMessage()
  const id = ++lastId
  toasts.splice(0, toasts.length, { id, text, at, title: title ?? aboutWhat() })
  setTimeout(() => {
    const position = toasts.findIndex(one => one.id === id)
    if (position >= 0) toasts.splice(position, 1)
  }, ms)
}

import { watch } from 'vue'
import { topWindow, windows, type AppWindow } from './windows'

// An answer may come long after the tap that asked for it, when the user is in another window or has left. So
// running code knows its context: the tap and the page that it acts for. That prevents three mistakes:
//
// - A window opens over another patient's. "会诊沟通" is tapped for A, then a push leads to B: A's chat would lie over
//   B's record. So opening and closing windows, choosing a patient and asking questions wait until the window that
//   asked is in front again. A page that the user has opened meanwhile isn't opened again, because a visit there may
//   be finished by now (`wasOpenedSinceTap`).
// - An answer closes the wrong window. The user sends a referral, leaves it and begins another: the answer to the
//   first would close the second. So an answer to a closed page changes no windows.
// - A message seems to be about the patient in front. So one from another window begins with that window's title.
//
// Requests, the chat, dialogs and `page.setTimeout` keep the context. Any other long `await`, such as for a picture,
// a file or an import, loses it, and what follows changes windows at once: await `page.untilInFront()` first.

/** A tap of the user, and all that follows from it. */
export interface Tap {
  /** The tap's number in the order of taps and opened windows. */
  sequenceNumber: number
  /** Number of messages shown because of this tap, and of its saves that still run. */
  messageCount: number
  pendingSaveCount: number
}

interface ContextPage {
  readonly closed?: boolean
  readonly heading?: string
  readonly hostWindow?: AppWindow
}

/** The tap and the page that the running code acts for. */
export interface TapContext {
  tap: Tap
  page?: ContextPage
  /** The user has tapped and waits. Off for a timer and for a page that loads by itself. */
  isUserWaiting: boolean
  /** The page was closed when the answer came, so what follows changes no windows any more. */
  wasPageClosed?: boolean
  /** The heading of the window that asked, for messages that come when another is in front. */
  heading?: string
}

let lastSequenceNumber = 0
/**
 * The latest context. It holds only during its event: a tap, or the message event that `resumeContext` waits for.
 * Promise callbacks that the event leads to still run within it, but timers and other events don't.
 */
let latest: { event: Event; context: TapContext | undefined } | undefined

export const nextSequenceNumber = () => ++lastSequenceNumber
const newTap = (): Tap => ({ sequenceNumber: nextSequenceNumber(), messageCount: 0, pendingSaveCount: 0 })
/** `eventPhase` is 0 once an event is over. */
const isEventRunning = () => !!latest?.event.eventPhase
export const currentContext = () => (isEventRunning() ? latest!.context : undefined)
export const currentOrNewTap = () => currentContext()?.tap ?? newTap()

/** Whether nothing has been tapped or opened since the tap that the running code follows from. */
export const followsLatestTap = () => currentContext()?.tap.sequenceNumber === lastSequenceNumber

/** Makes the code that follows within the same event belong to this context. */
export function setContext(context: TapContext | undefined): void {
  if (latest) latest.context = context
}

const { port1, port2 } = new MessageChannel()
const resumeCallbacks: ((event: Event) => void)[] = []
port1.onmessage = event => resumeCallbacks.shift()!(event)

/** Resolves in a new event, so that the code after the `await` belongs to this context. */
export const resumeContext = (context: TapContext | undefined) =>
  new Promise<void>(resolve => {
    resumeCallbacks.push(event => {
      latest = { event, context }
      resolve()
    })
    port2.postMessage(0)
  })

/** The context in which a page sends a request, to be resumed when the answer comes. */
export function contextOf(page: ContextPage): TapContext | undefined {
  const context = currentContext()
  const tap = context?.tap ?? page.hostWindow?.tap
  return tap && { tap, page, isUserWaiting: !!context?.isUserWaiting }
}

/**
 * `contextOf` for work that outlives its page, such as a save. The returned function resumes the context, so that
 * messages can name the page's window. If the page has already closed, the name comes from the current context.
 */
export function captureContext(page: ContextPage): () => Promise<void> {
  const context = contextOf(page)
  const heading = page.heading || currentContext()?.heading
  return () => resumeContext(context && { ...context, heading, wasPageClosed: page.closed })
}

/** Makes the handler of an event act for its own page, also when the page that sent the event is closed. */
export function actForPage(page: ContextPage): void {
  const context = currentContext()
  if (context) setContext({ ...context, page, wasPageClosed: false })
}

const isPageGone = ({ page, wasPageClosed }: TapContext) =>
  wasPageClosed || !!page?.closed || (!!page?.hostWindow && !windows.includes(page.hostWindow))

/** Whether a later tap has brought another window to the top. */
function isWindowBehind({ tap, page }: TapContext): boolean {
  const frontWindow = topWindow()
  return (
    !!frontWindow &&
    frontWindow !== page?.hostWindow &&
    frontWindow.raiseSequenceNumber > tap.sequenceNumber &&
    frontWindow.tap !== tap
  )
}

/** The heading for a message from another window than the one in front; undefined if the window is in front. */
export function headingIfBehind(context = currentContext()): string | undefined {
  return context && (context.wasPageClosed || isWindowBehind(context))
    ? (context.heading ?? context.page?.heading ?? '')
    : undefined
}
export function countShownMessage(): void {
  const context = currentContext()
  if (context) context.tap.messageCount++
}

/**
 * `resumeContext` for the answer to a read. After a tap it also waits until the window that asked is in front again,
 * except for requests that the app makes outside any page.
 */
export async function resumeInFront(context: TapContext | undefined): Promise<void> {
  await resumeContext(context)
  if (context?.isUserWaiting && (!context.page || context.page.hostWindow)) await untilInFront(context)
}

/** Resolves when the context's window is in front again, and never when its page is closed. */
export async function untilInFront(context: TapContext): Promise<void> {
  while (isWindowBehind(context) && !isPageGone(context)) {
    await new Promise<void>(resolve => {
      const stopWatching = watch(topWindow, () => (stopWatching(), resolve()), { flush: 'sync' })
    })
    // The code that has closed a window may open the next one in the same step.
    await resumeContext(context)
  }
  if (isPageGone(context)) await new Promise(() => {})
}

const pendingWaits = new WeakMap<TapContext, Promise<void>>()

/** Changes windows at once, or when the context's window is in front again; never if its page closes first. */
export function whenInFront(changeWindows: () => void, context = currentContext()): void {
  // Not `isPageGone`: code that has just closed its own window may open the next one.
  if (context?.wasPageClosed) return
  if (!context || !isWindowBehind(context)) return changeWindows()
  // All changes share one wait, because the first may close the page, and the others would then wait for ever.
  const wait = pendingWaits.get(context) ?? untilInFront(context).finally(() => pendingWaits.delete(context))
  pendingWaits.set(context, wait)
  void wait.then(changeWindows)
}

/** Begins a new context with each tap, key or step back of the user. */
export function watchTaps(signal: AbortSignal): void {
  const startContext = (event: Event) => {
    // An event within another one keeps its context: a field sends `change` when a window opens over it.
    if (!isEventRunning()) latest = { event, context: { tap: newTap(), isUserWaiting: true } }
  }
  for (const eventType of ['click', 'submit', 'touchend', 'keydown', 'change', 'popstate'])
    addEventListener(eventType, startContext, { signal, capture: true })
}

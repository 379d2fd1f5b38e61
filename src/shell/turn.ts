import { watch } from 'vue'
import { topWindow, windows, type Window } from './windows'

// An answer may come long after the tap that asked for it, when the user is in another window or has left. So
// running code knows its turn: the tap and the page that it acts for. That prevents three mistakes:
//
// - A window opens over another patient's. "会诊沟通" is tapped for A, then a push leads to B: A's chat would lie over
//   B's record. So opening and closing windows, choosing a patient and asking questions wait until the window that
//   asked is in front again. A page that the user has opened meanwhile isn't opened again, because a visit there may
//   be finished by now (`wasOpenedSince`).
// - An answer closes the wrong window. The user sends a referral, leaves it and begins another: the answer to the
//   first would close the second. So an answer to a closed page changes no windows.
// - A message seems to be about the patient in front. So one from another window begins with that window's title.
//
// Requests, the chat, dialogs and `page.after` keep the turn. Any other long `await`, such as for a picture, a file or
// an import, loses it, and what follows changes windows at once: await `page.inFront()` first.

/** A tap of the user, and all that follows from it. */
export interface Tap {
  /** The tap's number in the order of taps and opened windows. */
  at: number
  /** Number of messages shown because of this tap, and of its saves that still run. */
  messages: number
  saves: number
}

interface Asker {
  readonly closed?: boolean
  readonly heading?: string
  readonly host?: Window
}

/** The tap and the page that the running code acts for. */
export interface Turn {
  tap: Tap
  page?: Asker
  /** The user has tapped and waits. Off for a timer and for a page that loads by itself. */
  isTapped: boolean
  /** The page was closed when the answer came, so the turn changes no windows any more. */
  isGone?: boolean
  /** The heading of the window that asked, for messages that come when another is in front. */
  about?: string
}

let lastNumber = 0
let activeTurn: Turn | undefined
/**
 * `activeTurn` holds only during this event: a tap, or the message event that `resumeTurn` waits for. Promise callbacks
 * that the event leads to still run within it, but timers and other events don't.
 */
let activeEvent: Event | undefined

export const nextNumber = () => ++lastNumber
const newTap = (): Tap => ({ at: nextNumber(), messages: 0, saves: 0 })
const isEventRunning = () => !!activeEvent?.eventPhase
export const currentTurn = () => (isEventRunning() ? activeTurn : undefined)
export const currentTap = () => currentTurn()?.tap ?? newTap()

/** Whether nothing has been tapped or opened since the tap that the running code follows from. */
export const followsLatestTap = () => currentTurn()?.tap.at === lastNumber

/** Makes the code that follows within the same event belong to this turn. */
export const setTurn = (turn: Turn | undefined): void => void (activeTurn = turn)

const { port1, port2 } = new MessageChannel()
const resuming: (() => void)[] = []
port1.onmessage = message => {
  activeEvent = message
  resuming.shift()!()
}

/** Resolves in a new event, so that the code after the `await` belongs to this turn. */
export const resumeTurn = (turn: Turn | undefined) =>
  new Promise<void>(resolve => {
    resuming.push(() => {
      activeTurn = turn
      resolve()
    })
    port2.postMessage(0)
  })

/** The turn in which a page sends a request, to be resumed when the answer comes. */
export function turnOf(page: Asker): Turn | undefined {
  const turn = currentTurn()
  const tap = turn?.tap ?? page.host?.tap
  return tap && { tap, page, isTapped: !!turn?.isTapped }
}

/**
 * `turnOf` for work that outlives its page, such as a save. The returned function resumes the turn, so that messages
 * can name the page's window. If the page has already closed, the name comes from the running turn.
 */
export function keepTurn(page: Asker): () => Promise<void> {
  const turn = turnOf(page)
  const about = page.heading || currentTurn()?.about
  return () => resumeTurn(turn && { ...turn, about, isGone: page.closed })
}

/** Makes the handler of an event act for its own page, also when the page that sent the event is closed. */
export function actFor(page: Asker): void {
  const turn = currentTurn()
  if (turn) activeTurn = { ...turn, page, isGone: false }
}

const isPageGone = ({ page, isGone }: Turn) =>
  isGone || !!page?.closed || (!!page?.host && !windows.includes(page.host))

/** Whether a later tap has brought another window to the top. */
function isBehind({ tap, page }: Turn): boolean {
  const top = topWindow()
  return !!top && top !== page?.host && top.raised > tap.at && top.tap !== tap
}

/** The heading for a message from another window than the one in front; undefined if the window is in front. */
export function headingIfBehind(turn = currentTurn()): string | undefined {
  return turn && (turn.isGone || isBehind(turn)) ? (turn.about ?? turn.page?.heading ?? '') : undefined
}
export function countMessage(): void {
  const turn = currentTurn()
  if (turn) turn.tap.messages++
}

/**
 * `resumeTurn` for the answer to a read. After a tap it also waits until the window that asked is in front again,
 * except for requests that the app makes outside any page.
 */
export async function resumeTurnInFront(turn: Turn | undefined): Promise<void> {
  await resumeTurn(turn)
  if (turn?.isTapped && (!turn.page || turn.page.host)) await inFront(turn)
}

/** Resolves when the turn's window is in front again, and never when its page is closed. */
export async function inFront(turn: Turn): Promise<void> {
  while (isBehind(turn) && !isPageGone(turn)) {
    await new Promise<void>(resolve => {
      const stop = watch(topWindow, () => (stop(), resolve()), { flush: 'sync' })
    })
    // The code that has closed a window may open the next one in the same step.
    await resumeTurn(turn)
  }
  if (isPageGone(turn)) await new Promise(() => {})
}

const waits = new WeakMap<Turn, Promise<void>>()

/** Runs a change of windows at once, or when the turn's window is in front again; never if its page closes first. */
export function whenInFront(change: () => void, turn = currentTurn()): void {
  if (turn?.isGone) return
  if (!turn || !isBehind(turn)) return change()
  // All changes share one wait, because the first may close the page, and the others would then wait for ever.
  const wait = waits.get(turn) ?? inFront(turn).finally(() => waits.delete(turn))
  waits.set(turn, wait)
  void wait.then(change)
}

/** Begins a new turn with each tap, key or step back of the user. */
export function watchTaps(signal: AbortSignal): void {
  const begin = (tap: Event) => {
    // An event within another one belongs to the outer turn: a field sends `change` when a window opens over it.
    if (!isEventRunning()) [activeEvent, activeTurn] = [tap, { tap: newTap(), isTapped: true }]
  }
  for (const kind of ['click', 'submit', 'touchend', 'keydown', 'change', 'popstate'])
    addEventListener(kind, begin, { signal, capture: true })
}

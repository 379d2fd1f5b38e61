import { watch } from 'vue'
import { topWindow, windows, type Window } from './windows'

// An answer may come long after the tap that asked for it, when the user is in another window or has left. So whatever
// runs knows its turn: the tap and the page that it acts for. That prevents three mistakes:
//
// - A window opens over somebody else's. "会诊沟通" is tapped for A, a push leads to B: A's chat would lie over B's
//   record. Windows are changed, whoever they are for is chosen, and questions are asked, once the window that asked is in
//   front again. What the user has opened meanwhile isn't opened then: a visit may be finished by now (`wasOpenedSince`).
// - An answer closes what isn't its own. A referral is sent and left, and another one begun: the first answer's "close the
//   form" would close the second. For a page that has gone, no window is changed any more.
// - A message seems to be about the patient in front. One from another window begins with that one's title.
//
// Requests, the chat line, dialogs and `page.after` keep the turn. Any other await that takes time, as for a picture, a
// file or an import, loses it, and what follows acts at once: whoever changes windows there first awaits
// `page.inFront()`.

/** A tap of the user, and all that follows from it. */
export interface Tap {
  /** Its place in the order of taps and opened windows. */
  at: number
  /** Messages that have followed from it, and saves that still run. */
  messages: number
  saves: number
}

interface Asker {
  readonly closed?: boolean
  readonly heading?: string
  readonly host?: Window
}

/** Whom the running code acts for. */
export interface Turn {
  tap: Tap
  page?: Asker
  /** The user waits for what follows; a page that loads by itself, or a timer, waits for nobody. */
  isTapped: boolean
  /** The page was gone when its answer came: it changes no windows any more. */
  isGone?: boolean
  /** The heading of the window that asked, for messages that come when another is in front. */
  about?: string
}

let count = 0
let now: Turn | undefined
/**
 * `now` begins and ends with this event: a tap, or the message that an answer comes in. Browsers still run within it the
 * promises that follow its handlers, and nothing else: no timer, and no message of another's.
 */
let event: Event | undefined

export const nextPlace = () => ++count
const newTap = (): Tap => ({ at: nextPlace(), messages: 0, saves: 0 })
const isOn = () => !!event?.eventPhase
export const currentTurn = () => (isOn() ? now : undefined)
export const currentTap = () => currentTurn()?.tap ?? newTap()

/** What runs follows from the last thing that the user has done. */
export const isAwaited = () => currentTurn()?.tap.at === count

/** What follows from here, within the same event, belongs to this turn. */
export const resume = (turn: Turn | undefined): void => void (now = turn)

const { port1: answers, port2: later } = new MessageChannel()
const waiting: (() => void)[] = []
answers.onmessage = answer => {
  event = answer
  waiting.shift()!()
}

/** What follows the promise belongs to this turn. */
export const takeTurn = (turn: Turn | undefined) =>
  new Promise<void>(resolve => {
    waiting.push(() => {
      now = turn
      resolve()
    })
    later.postMessage(0)
  })

/** For what is asked now and answered later. */
export function turnOf(page: Asker): Turn | undefined {
  const turn = currentTurn()
  const tap = turn?.tap ?? page.host?.tap
  return tap && { tap, page, isTapped: !!turn?.isTapped }
}

/**
 * For what outlives its page, as a save: whatever follows goes on in the page's name, and a message names it. The page may
 * be gone already when a later step begins.
 */
export function keepTurn(page: Asker): () => Promise<void> {
  const turn = turnOf(page)
  const about = page.heading || currentTurn()?.about
  return () => takeTurn(turn && { ...turn, about, isGone: page.closed })
}

/** A page that hears of something acts for itself, also when the page that tells it is gone. */
export function actFor(page: Asker): void {
  const turn = currentTurn()
  if (turn) now = { ...turn, page, isGone: false }
}

const isLeft = ({ page, isGone }: Turn) =>
  isGone || !!page?.closed || (!!page?.host && !windows.includes(page.host))

/** Another tap has opened the window on top since. */
function isBehind({ tap, page }: Turn): boolean {
  const top = topWindow()
  return !!top && top !== page?.host && top.raised > tap.at && top.tap !== tap
}

/** What a message is about that the window in front doesn't explain; undefined when it does. */
export function aboutWhat(turn = currentTurn()): string | undefined {
  return turn && (turn.isGone || isBehind(turn)) ? (turn.about ?? turn.page?.heading ?? '') : undefined
}
export function noteMessage(): void {
  const turn = currentTurn()
  if (turn) turn.tap.messages++
}

/**
 * `takeTurn` for what has been read: what a tap has asked for waits as a whole until its window is in front. What the
 * app asks for itself, outside any page, waits for nobody.
 */
export async function takeRead(turn: Turn | undefined): Promise<void> {
  await takeTurn(turn)
  if (turn?.isTapped && (!turn.page || turn.page.host)) await inFront(turn)
}

/** Ends when the turn's window is in front again; never when its page is gone. */
export async function inFront(turn: Turn): Promise<void> {
  while (isBehind(turn) && !isLeft(turn)) {
    await new Promise<void>(resolve => {
      const stop = watch(topWindow, () => (stop(), resolve()), { flush: 'sync' })
    })
    // Whoever closes a window may open the next one in the same step.
    await takeTurn(turn)
  }
  if (isLeft(turn)) await new Promise(() => {})
}

const waits = new WeakMap<Turn, Promise<void>>()

/** Changes windows: at once, later or never. */
export function whenInFront(change: () => void, turn = currentTurn()): void {
  if (turn?.isGone) return
  if (!turn || !isBehind(turn)) return change()
  // Together: the first change may close the page.
  const wait = waits.get(turn) ?? inFront(turn).finally(() => waits.delete(turn))
  waits.set(turn, wait)
  void wait.then(change)
}

/** What the user does begins a turn. */
export function watchTaps(signal: AbortSignal): void {
  const begin = (tap: Event) => {
    // Within another event it follows from that: a field tells of its change when a window opens over it.
    if (!isOn()) [event, now] = [tap, { tap: newTap(), isTapped: true }]
  }
  for (const kind of ['click', 'submit', 'touchend', 'keydown', 'change', 'popstate'])
    addEventListener(kind, begin, { signal, capture: true })
}

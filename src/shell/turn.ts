import { watch } from 'vue'
import { topWindow, windows, type Window } from './windows'

// What a tap leads to may come late: by then another window may lie in front, opened by another tap. Windows are
// changed, and questions asked, only for whoever is in front: the others wait until they are again.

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

export const nextPlace = () => ++count
const newTap = (): Tap => ({ at: nextPlace(), messages: 0, saves: 0 })
export const currentTurn = () => now
export const currentTap = () => now?.tap ?? newTap()

const { port1: tasks, port2: later } = new MessageChannel()
const queue: (() => void)[] = []
tasks.onmessage = () => queue.shift()!()
function next(task: () => void) {
  queue.push(task)
  later.postMessage(0)
}

/** What follows from here, until the browser turns to something else, belongs to this turn. */
export function resume(turn: Turn | undefined): void {
  now = turn
  next(() => (now = undefined))
}

/** The same for what follows the promise. The browser runs nothing else in between. */
export const takeTurn = (turn: Turn | undefined) =>
  new Promise<void>(resolve => {
    next(() => {
      now = turn
      resolve()
    })
    next(() => (now = undefined))
  })

/** For what is asked now and answered later. */
export function turnOf(page: Asker): Turn | undefined {
  const tap = now?.tap ?? page.host?.tap
  return tap && { tap, page, isTapped: !!now?.isTapped }
}

/** A page that hears of something acts for itself, also when the page that tells it is gone. */
export function actFor(page: Asker): void {
  if (now) now = { ...now, page, isGone: false }
}

const isLeft = ({ page, isGone }: Turn) =>
  isGone || !!page?.closed || (!!page?.host && !windows.includes(page.host))

/** Another tap has opened the window on top since. */
function isBehind({ tap, page }: Turn): boolean {
  const top = topWindow()
  return !!top && top !== page?.host && top.raised > tap.at && top.tap !== tap
}

/** What a message is about that the window in front doesn't explain; undefined when it does. */
export const aboutWhat = () => (now && (now.isGone || isBehind(now)) ? (now.about ?? '') : undefined)
export const noteMessage = () => void (now && now.tap.messages++)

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
export function whenInFront(change: () => void, turn = now): void {
  if (turn?.isGone) return
  if (!turn || !isBehind(turn)) return change()
  // Together: the first change may close the page.
  const wait = waits.get(turn) ?? inFront(turn).finally(() => waits.delete(turn))
  waits.set(turn, wait)
  void wait.then(change)
}

/** What the user does begins a turn. */
export function watchTaps(signal: AbortSignal): void {
  const begin = () => resume({ tap: newTap(), isTapped: true })
  for (const event of ['click', 'touchend', 'keydown', 'change', 'popstate'])
    addEventListener(event, begin, { signal, capture: true })
}

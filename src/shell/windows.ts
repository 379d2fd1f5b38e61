import { shallowReactive } from 'vue'
import { copy } from './copy'
import { Frame, FrameGroup, nameOf } from './frames'
import { currentTap, currentTurn, nextPlace, whenInFront, type Tap } from './turn'

export interface WindowOptions {
  /** Absent: the last part of the page's address. */
  name?: string
  /** Address from the app's root: 'html/Patient/InPatientDetail_win'. */
  page: string
  pageParam?: unknown
  /** What it is about, where its parameters tell more than that. */
  subject?: unknown
  /** Loads the page afresh when the window is already open. */
  reload?: boolean
  /** Milliseconds the page may prepare itself before it shows. */
  delay?: number
  animation?: 'right' | 'bottom' | 'none'
  swipeBack?: boolean
  bgColor?: string
  allowEdit?: boolean
  /** Its frames only show what they hold: nothing in them can be tapped or typed. */
  readOnly?: boolean
  /** Opens at once, also when the user has gone on to another window since the tap that asked for it. */
  isUrgent?: boolean
}

/** What lies over a page until it is answered or closed. */
export interface Panel {
  /** Where it lies, and whether that can be seen. */
  readonly on: { readonly visible: boolean; readonly layer: number }
  readonly isOpen: () => unknown
  readonly close: () => void
}

/** A picture, a clip or dictated words, from the moment they are chosen or begun. */
export interface Arrival {
  /** False when nothing came of it, of which the user has been told. */
  arrived: Promise<boolean>
  /** Ends what would go on by itself. */
  end?: () => void
}

export interface Progress {
  title?: string
  text?: string
  /** Off: the page below can still be tapped. */
  modal?: boolean
  /** Modal for something that is only read: 返回 can still be tapped. */
  mayLeave?: boolean
}

/** The part of the screen that pages live in; changes with rotation and the soft keyboard. */
export const screen = shallowReactive({ width: 375, height: 667, safeTop: 0, safeBottom: 0 })

let lastId = 0

export class Window {
  readonly id = ++lastId
  readonly name: string
  readonly page: string
  pageParam: unknown
  /** Counts up when the page is to start afresh. */
  version = 0
  options: WindowOptions
  /** The tap that last brought the window to the top or started it afresh, and the place of that among all taps. */
  tap!: Tap
  raised = 0
  frames: Frame[] = shallowReactive([])
  groups: FrameGroup[] = shallowReactive([])
  progress: Progress | undefined
  /** What notifications that led here have said, the newest first, until the user takes it away. */
  keptWords: string[] = []
  /** What its pages may draw over themselves. */
  panels: Panel[] = []
  /** Saves that its pages wait for. */
  saves = 0
  /** The last version that has had on the screen what it was opened for. */
  seenVersion = -1
  /** What is on its way into the forms of its pages. */
  arrivals = new Set<Arrival>()
  /** What 返回, the swipe and the back key do instead of closing. */
  back: ((isAsked: boolean) => void) | undefined
  /** What its forms hold that isn't saved, in words; nothing when all is. */
  unsaved: (() => string | undefined) | undefined
  /** Waits for its delay to pass. */
  waiting = false
  /** Covers what lies below: its opening movement has ended. */
  settled = false

  constructor(options: WindowOptions) {
    this.options = options
    this.name = nameOf(options)
    this.page = options.page
    this.pageParam = copy(options.pageParam ?? {})
    this.raise()
  }

  raise() {
    this.tap = currentTap()
    this.raised = nextPlace()
  }

  restart(pageParam: unknown) {
    // They may be about somebody else.
    if (!sameData(copy(pageParam ?? {}), this.pageParam)) this.keptWords = []
    this.pageParam = copy(pageParam ?? {})
    this.frames.length = this.groups.length = 0
    this.progress = this.back = this.unsaved = undefined
    this.saves = 0
    this.version++
  }
}

/** The open windows, the lowest first. */
export const windows: Window[] = shallowReactive([])

const find = (name: string) => windows.findLast(window => window.name === name)
const sameData = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

export const topWindow = () => windows[windows.length - 1]
export const isOpen = (name: string) => !!find(name)
/** What events call the window that they come from. Once it is gone, one of its name may be open with another form. */
export const nameIfOpen = (window: Window | undefined) =>
  window && windows.includes(window) ? window.name : ''
/** A name that no open window has: a second form must not take the place of one that holds a draft. */
export const freeName = (name: string): string => (isOpen(name) ? freeName(`${name}+`) : name)

/** Nothing of a window can be seen below another one that has come to rest, unless that is transparent. */
export const isCovered = (window: Window) => {
  const above = windows.slice(windows.indexOf(window) + 1)
  return above.some(other => other.settled && !other.waiting && !isClear(other))
}
const isClear = (window: Window) => /^(transparent|rgba\()/.test(window.options.bgColor ?? '')

/** The page and whom it is about, as one text. Nothing for a page without parameters: it may be about anybody. */
const showing = ({ page, pageParam, subject = pageParam }: WindowOptions) =>
  subject && JSON.stringify([page, subject])
/** What was opened last, the newest first, and when. */
const openings: { shown: unknown; tap: Tap; at: number }[] = []

/** A later tap has opened the same page about the same already: a visit, for example, may be finished by now. */
export function wasOpenedSince(options: WindowOptions): boolean {
  const turn = currentTurn()
  const shown = showing(options)
  if (!turn?.isTapped || !shown) return false
  return openings.some(one => one.shown === shown && one.tap !== turn.tap && one.at > turn.tap.at)
}

/**
 * Opens a window, or brings it to the top when this page is already open under this name: unchanged if the
 * parameters are the same, else (or with `reload`) started afresh.
 *
 * After an `await` of anything but a request or a dialog, as of a picture, a file or an import, first await
 * `page.inFront()`: else it opens at once, maybe over another patient's record.
 */
export function openWindow(options: WindowOptions): void {
  if (options.isUrgent) open(options)
  else whenInFront(() => wasOpenedSince(options) || open(options))
}

function open(options: WindowOptions): void {
  openings.unshift({ shown: showing(options), tap: currentTap(), at: nextPlace() })
  openings.splice(20)
  ;(document.activeElement as HTMLElement | null)?.blur?.()
  const standing = windows.find(({ name, page }) => name === nameOf(options) && page === options.page)
  if (!standing) {
    windows.push(arrive(shallowReactive(new Window(options)), options.delay))
    return
  }
  const pageParam = options.pageParam ?? {}
  standing.raise()
  if (options.reload || !sameData(copy(pageParam), standing.pageParam)) {
    standing.options = options
    standing.restart(pageParam)
  }
  if (standing === topWindow() || standing === windows[0]) return
  windows.splice(windows.indexOf(standing), 1)
  standing.settled = false
  windows.push(arrive(standing))
}

const MOVEMENT = 300

function arrive(window: Window, delay = 0): Window {
  window.waiting = delay > 0
  if (delay) setTimeout(() => (window.waiting = false), delay)
  const moves = window.options.animation !== 'none'
  setTimeout(() => (window.settled = true), delay + (moves ? MOVEMENT : 0))
  return window
}

function close(window: Window | undefined): void {
  const position = window ? windows.indexOf(window) : -1
  if (position > 0) windows.splice(position, 1)
}

/** The topmost window of that name, or of a `freeName` for it: who returns to "the record" means the one opened last. */
const nearest = (name: string) =>
  windows.findLast(window => window.name === name || window.name.startsWith(`${name}+`))

/** Closes the topmost window of that name. The first window stays for as long as the app runs. */
export const closeWindow = (name: string): void => whenInFront(() => close(nearest(name)))
/** The same, also when the user has gone on to another window since the tap that asked for it. */
export const closeAtOnce = (name: string): void => close(nearest(name))
export const closeThis = (window: Window | undefined): void => whenInFront(() => close(window))

/** Closes all that lies above the nearest window of that name; false when there is none. */
export function closeAbove(name: string): boolean {
  const target = nearest(name)
  if (!target) return false
  // At once: what is done when a window closes is done for the target alone.
  whenInFront(() => void (windows.includes(target) && windows.splice(windows.indexOf(target) + 1)))
  return true
}

/** The panel on top, which the swipe and the back key close first: a frame, or what a page has drawn. */
export function topPanel(window: Window): Panel | undefined {
  const frames = window.frames.map(on => ({
    on,
    isOpen: () => on.options.onBack,
    close: () => on.options.onBack?.()
  }))
  return [...frames, ...window.panels]
    .filter(({ on, isOpen }) => on.visible && isOpen())
    .toSorted((a, b) => a.on.layer - b.on.layer)
    .at(-1)
}

/** What 返回, the swipe from the edge and the back key do. `isAsked`: the user has agreed to lose what isn't saved. */
export function goBack(window = topWindow(), isAsked = false): void {
  if (window.back) window.back(isAsked)
  else close(window)
}

const exposed = new WeakMap<object, Map<string, (...args: any[]) => unknown>>()
export const functionsOf = (place: object) => {
  const functions = exposed.get(place) ?? new Map()
  exposed.set(place, functions)
  return functions
}

function placeOf(window: string, frame: string) {
  const owner = find(window)
  if (!frame || !owner) return owner
  const members = owner.groups.flatMap(group => group.members)
  return owner.frames.find(one => one.name === frame) ?? members.find(one => one.name === frame)
}

/** Calls a function that a page of an open window has exposed. Nothing there: no effect. */
export function run(window: string, frame: string, name: string, ...args: unknown[]): unknown {
  const place = placeOf(window, frame)
  return place && functionsOf(place).get(name)?.(...args.map(copy))
}

/** Starts the page of a window or frame afresh with the parameters it has. */
export function reloadPage(window: string, frame = ''): void {
  const place = placeOf(window, frame)
  if (place instanceof Window) place.restart(place.pageParam)
  else if (place) place.version++
}

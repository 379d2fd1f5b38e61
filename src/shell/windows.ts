import { shallowReactive } from 'vue'
import { copy } from './copy'
import { Frame, FrameGroup, nameOf } from './frames'
import { currentTap, currentTurn, nextNumber, whenInFront, type Tap } from './turn'

export interface WindowOptions {
  /** Absent: the last part of the page's address. */
  name?: string
  /** Address from the app's root: 'html/Patient/InPatientDetail_win'. */
  page: string
  pageParam?: unknown
  /** What the page is about, for `wasOpenedSince`. Absent: its parameters. */
  subject?: unknown
  /** Loads the page afresh when the window is already open. */
  reload?: boolean
  /** Milliseconds the page may prepare itself before it shows. */
  delay?: number
  animation?: 'right' | 'bottom' | 'none'
  swipeBack?: boolean
  bgColor?: string
  allowEdit?: boolean
  /** Nothing in the window's frames can be tapped or typed. */
  readOnly?: boolean
  /** Opens at once, also when the user has gone on to another window since the tap. */
  isUrgent?: boolean
}

/** Something over a page, such as a menu, that the back key closes before the window. */
export interface Panel {
  /** The page that draws the panel, or the frame that is the panel. */
  readonly on: { readonly visible: boolean; readonly layer: number }
  readonly isOpen: () => unknown
  readonly close: () => void
}

/** A picture, a clip or dictated words that are still being added to a form. */
export interface PendingInput {
  /** False when nothing was added. The user has been told then. */
  isAdded: Promise<boolean>
  /** Ends an input that would otherwise go on, such as dictation. */
  end?: () => void
}

export interface Progress {
  title?: string
  text?: string
  /** Off: the page below can still be tapped. */
  modal?: boolean
  /** On, for a read: 返回 can still be tapped. */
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
  /** The tap that last opened the window or brought it to the top. `raised` is when, in the order of taps. */
  tap!: Tap
  raised = 0
  frames: Frame[] = shallowReactive([])
  groups: FrameGroup[] = shallowReactive([])
  progress: Progress | undefined
  /** Texts of the notifications that led here, the newest first, until the user dismisses them. */
  noticeTexts: string[] = []
  /** Panels that the window's pages can show, open or not. */
  panels: Panel[] = []
  /** Number of saves that the window's pages wait for. */
  saves = 0
  /** The last `version` whose content the user has seen. */
  seenVersion = -1
  /** Inputs that are still being added to forms in the window. */
  pendingInputs = new Set<PendingInput>()
  /** What 返回, the swipe and the back key do instead of closing. */
  back: ((isAsked: boolean) => void) | undefined
  /** Names unsaved data, such as '检查单尚未开单'; undefined when all is saved. */
  unsaved: (() => string | undefined) | undefined
  /** The window is hidden until its `delay` has passed. */
  waiting = false
  /** The window's opening movement has ended, so it covers the windows below. */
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
    this.raised = nextNumber()
  }

  restart(pageParam: unknown) {
    // The notification texts may be about another patient.
    if (!sameData(copy(pageParam ?? {}), this.pageParam)) this.noticeTexts = []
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
/** The window's name for its events; '' once it is closed, as a new window of that name may hold another form. */
export const nameIfOpen = (window: Window | undefined) =>
  window && windows.includes(window) ? window.name : ''
/** A name that no open window has: a second form must not take the place of one that holds a draft. */
export const freeName = (name: string): string => (isOpen(name) ? freeName(`${name}+`) : name)

/** Whether the window is hidden below another one that has ended its opening movement and isn't transparent. */
export const isCovered = (window: Window) => {
  const above = windows.slice(windows.indexOf(window) + 1)
  return above.some(other => other.settled && !other.waiting && !isTransparent(other))
}
const isTransparent = (window: Window) => /^(transparent|rgba\()/.test(window.options.bgColor ?? '')

/** A page and what it is about, as one text. Undefined for a page without parameters: it may be about anybody. */
const contentOf = ({ page, pageParam, subject = pageParam }: WindowOptions) =>
  subject && JSON.stringify([page, subject])
/** The latest opened pages, the newest first, and when they were opened in the order of taps. */
const openings: { shown: unknown; tap: Tap; at: number }[] = []

/** Whether a later tap has opened this page on this subject. If so, don't open it again: a visit may be finished. */
export function wasOpenedSince(options: WindowOptions): boolean {
  const turn = currentTurn()
  const shown = contentOf(options)
  if (!turn?.isTapped || !shown) return false
  return openings.some(one => one.shown === shown && one.tap !== turn.tap && one.at > turn.tap.at)
}

/**
 * Opens a window, or brings it to the top when this page is already open under this name: unchanged if the
 * parameters are the same, else (or with `reload`) started afresh.
 *
 * After an `await` of a picture, a file, an import or anything else that is neither a request nor a dialog, first await
 * `page.inFront()`: else the window opens at once, maybe over another patient's record.
 */
export function openWindow(options: WindowOptions): void {
  if (options.isUrgent) open(options)
  else whenInFront(() => wasOpenedSince(options) || open(options))
}

function open(options: WindowOptions): void {
  openings.unshift({ shown: contentOf(options), tap: currentTap(), at: nextNumber() })
  openings.splice(20)
  ;(document.activeElement as HTMLElement | null)?.blur?.()
  const existing = windows.find(({ name, page }) => name === nameOf(options) && page === options.page)
  if (!existing) {
    windows.push(startMovement(shallowReactive(new Window(options)), options.delay))
    return
  }
  const pageParam = options.pageParam ?? {}
  existing.raise()
  if (options.reload || !sameData(copy(pageParam), existing.pageParam)) {
    existing.options = options
    existing.restart(pageParam)
  }
  if (existing === topWindow() || existing === windows[0]) return
  windows.splice(windows.indexOf(existing), 1)
  existing.settled = false
  windows.push(startMovement(existing))
}

const MOVEMENT = 300

function startMovement(window: Window, delay = 0): Window {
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

/** The topmost window of that name, or of a `freeName` for it: a user returns to the record opened last. */
const nearest = (name: string) =>
  windows.findLast(window => window.name === name || window.name.startsWith(`${name}+`))

/** Closes the topmost window of that name. The app's first window always stays. */
export const closeWindow = (name: string): void => whenInFront(() => close(nearest(name)))
/** As `closeWindow`, but at once, even if the user has gone on to another window since the tap. */
export const closeAtOnce = (name: string): void => close(nearest(name))
export const closeThis = (window: Window | undefined): void => whenInFront(() => close(window))

/** Closes all windows above the topmost one of that name; false when there is none. */
export function closeAbove(name: string): boolean {
  const target = nearest(name)
  if (!target) return false
  // Closed in one step, so that watchers of the top window run only once, for the target.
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

/** Calls a function that a page of an open window has exposed; does nothing when there is none. */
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

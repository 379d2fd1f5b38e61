import { shallowReactive } from 'vue'
import { deepCopy } from './deepCopy'
import { Frame, FrameGroup, nameOf } from './frames'
import { currentOrNewTap, currentContext, nextSequenceNumber, whenInFront, type Tap } from './tapContext'

export interface WindowOptions {
  /** Absent: the last part of the page's address. */
  name?: string
  /** Address from the app's root: 'html/Patient/InPatientDetail_win'. */
  page: string
  pageParam?: unknown
  /** What the page is about, for `wasOpenedSinceTap`. Absent: its parameters. */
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
  readonly owner: { readonly visible: boolean; readonly layer: number }
  readonly isOpen: () => unknown
  readonly close: () => void
}

/** A picture, a clip or dictated words that are still being added to a form. */
export interface PendingInput {
  /** Resolves to false when nothing was added. The user has been told then. */
  whenAdded: Promise<boolean>
  /** Ends an input that would otherwise go on, such as dictation. */
  end?: () => void
}

export interface LoadingIndicatorOptions {
  title?: string
  text?: string
  /** Off: the page below can still be tapped. */
  modal?: boolean
  /** On, for a read: 返回 can still be tapped. */
  canGoBack?: boolean
}

/** The part of the screen that pages live in; changes with rotation and the soft keyboard. */
export const screen = shallowReactive({ width: 375, height: 667, safeTop: 0, safeBottom: 0 })

let lastWindowId = 0

export class AppWindow {
  readonly id = ++lastWindowId
  readonly name: string
  readonly page: string
  pageParam: unknown
  /** Counts up when the page is to start afresh. */
  version = 0
  options: WindowOptions
  /** The tap that last opened the window or brought it to the top. */
  tap!: Tap
  /** When that was, in the order of taps. */
  raiseSequenceNumber = 0
  frames: Frame[] = shallowReactive([])
  groups: FrameGroup[] = shallowReactive([])
  progress: LoadingIndicatorOptions | undefined
  /** Texts of the notifications that led here, the newest first, until the user dismisses them. */
  noticeTexts: string[] = []
  /** Panels that the window's pages can show, open or not. */
  panels: Panel[] = []
  /** Number of saves that the window's pages wait for. */
  pendingSaveCount = 0
  /** The last `version` whose content the user has seen. */
  seenVersion = -1
  /** Inputs that are still being added to forms in the window. */
  pendingInputs = new Set<PendingInput>()
  /** What 返回, the swipe and the back key do. `isConfirmed`: the user has agreed to lose what isn't saved. */
  onBack: ((isConfirmed: boolean) => void) | undefined
  /** Names unsaved data, such as '检查单尚未开单'; undefined when all is saved. */
  describeUnsaved: (() => string | undefined) | undefined
  /** The window is hidden until its `delay` has passed. */
  isDelayed = false
  /** The window's opening movement has ended, so it covers the windows below. */
  isFullyOpen = false

  constructor(options: WindowOptions) {
    this.options = options
    this.name = nameOf(options)
    this.page = options.page
    this.pageParam = deepCopy(options.pageParam ?? {})
    this.recordRaise()
  }

  recordRaise() {
    this.tap = currentOrNewTap()
    this.raiseSequenceNumber = nextSequenceNumber()
  }

  restart(pageParam: unknown) {
    // The notification texts may be about another patient.
    if (!isSameData(deepCopy(pageParam ?? {}), this.pageParam)) this.noticeTexts = []
    this.pageParam = deepCopy(pageParam ?? {})
    this.frames.length = this.groups.length = 0
    this.progress = this.onBack = this.describeUnsaved = undefined
    this.pendingSaveCount = 0
    this.version++
  }
}

/** The open windows, the lowest first. */
export const windows: AppWindow[] = shallowReactive([])

const findWindow = (name: string) => windows.findLast(window => window.name === name)
const isSameData = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

export const topWindow = () => windows[windows.length - 1]
export const isWindowOpen = (name: string) => !!findWindow(name)
/** The window's name for its events; '' once it is closed, as a new window of that name may hold another form. */
export const nameOfOpenWindow = (window: AppWindow | undefined) =>
  window && windows.includes(window) ? window.name : ''
/** A name that no open window has: a second form must not take the place of one that holds a draft. */
export const unusedWindowName = (name: string): string =>
  isWindowOpen(name) ? unusedWindowName(`${name}+`) : name

/** Whether the window is hidden below another one that has ended its opening movement and isn't transparent. */
export const isCovered = (window: AppWindow) => {
  const windowsAbove = windows.slice(windows.indexOf(window) + 1)
  return windowsAbove.some(other => other.isFullyOpen && !other.isDelayed && !isTransparent(other))
}
const isTransparent = (window: AppWindow) => /^(transparent|rgba\()/.test(window.options.bgColor ?? '')

/** A page and what it is about, as one text. Undefined for a page without parameters: it may be about anybody. */
const contentKeyOf = ({ page, pageParam, subject = pageParam }: WindowOptions) =>
  subject && JSON.stringify([page, subject])
/** The latest opened pages, the newest first, and when they were opened in the order of taps. */
const openings: { contentKey: unknown; tap: Tap; sequenceNumber: number }[] = []

/** Whether a later tap has opened this page on this subject. If so, don't open it again: a visit may be finished. */
export function wasOpenedSinceTap(options: WindowOptions): boolean {
  const context = currentContext()
  const contentKey = contentKeyOf(options)
  if (!context?.isUserWaiting || !contentKey) return false
  return openings.some(
    opening =>
      opening.contentKey === contentKey &&
      opening.tap !== context.tap &&
      opening.sequenceNumber > context.tap.sequenceNumber
  )
}

/**
 * Opens a window, or brings it to the top when this page is already open under this name: unchanged if the
 * parameters are the same, else (or with `reload`) started afresh.
 *
 * After an `await` of a picture, a file, an import or anything else that is neither a request nor a dialog, first
 * await `page.untilInFront()`: else the window opens at once, maybe over another patient's record.
 */
export function openWindow(options: WindowOptions): void {
  if (options.isUrgent) openAtOnce(options)
  else whenInFront(() => wasOpenedSinceTap(options) || openAtOnce(options))
}

function openAtOnce(options: WindowOptions): void {
  openings.unshift({
    contentKey: contentKeyOf(options),
    tap: currentOrNewTap(),
    sequenceNumber: nextSequenceNumber()
  })
  openings.splice(20)
  ;(document.activeElement as HTMLElement | null)?.blur?.()
  const existingWindow = windows.find(({ name, page }) => name === nameOf(options) && page === options.page)
  if (!existingWindow) {
    windows.push(startOpenAnimation(shallowReactive(new AppWindow(options)), options.delay))
    return
  }
  const pageParam = options.pageParam ?? {}
  existingWindow.recordRaise()
  if (options.reload || !isSameData(deepCopy(pageParam), existingWindow.pageParam)) {
    existingWindow.options = options
    existingWindow.restart(pageParam)
  }
  if (existingWindow === topWindow() || existingWindow === windows[0]) return
  windows.splice(windows.indexOf(existingWindow), 1)
  existingWindow.isFullyOpen = false
  windows.push(startOpenAnimation(existingWindow))
}

const ANIMATION_TIME = 300

function startOpenAnimation(window: AppWindow, delay = 0): AppWindow {
  window.isDelayed = delay > 0
  if (delay) setTimeout(() => (window.isDelayed = false), delay)
  const isAnimated = window.options.animation !== 'none'
  setTimeout(() => (window.isFullyOpen = true), delay + (isAnimated ? ANIMATION_TIME : 0))
  return window
}

function removeWindow(window: AppWindow | undefined): void {
  const position = window ? windows.indexOf(window) : -1
  if (position > 0) windows.splice(position, 1)
}

/** The topmost window of that name, or of an `unusedWindowName` for it: a user returns to the record opened last. */
const findWindowByBaseName = (name: string) =>
  windows.findLast(window => window.name === name || window.name.startsWith(`${name}+`))

/** Closes the topmost window of that name. The app's first window always stays. */
export const closeWindow = (name: string): void => whenInFront(() => removeWindow(findWindowByBaseName(name)))
/** As `closeWindow`, but at once, even if the user has gone on to another window since the tap. */
export const closeWindowAtOnce = (name: string): void => removeWindow(findWindowByBaseName(name))
export const closeThisWindow = (window: AppWindow | undefined): void =>
  whenInFront(() => removeWindow(window))

/** Closes all windows above the topmost one of that name; false when there is none. */
export function closeWindowsAbove(name: string): boolean {
  const targetWindow = findWindowByBaseName(name)
  if (!targetWindow) return false
  // Closed in one step, so that watchers of the top window run only once, for the target.
  whenInFront(
    () => void (windows.includes(targetWindow) && windows.splice(windows.indexOf(targetWindow) + 1))
  )
  return true
}

/** The panel on top, which the swipe and the back key close first: a frame, or what a page has drawn. */
export function topPanel(window: AppWindow): Panel | undefined {
  const framePanels = window.frames.map(frame => ({
    owner: frame,
    isOpen: () => frame.options.onBack,
    close: () => frame.options.onBack?.()
  }))
  return [...framePanels, ...window.panels]
    .filter(({ owner, isOpen }) => owner.visible && isOpen())
    .toSorted((a, b) => a.owner.layer - b.owner.layer)
    .at(-1)
}

/**
 * What 返回, the swipe from the edge and the back key do. `isConfirmed`: the user has agreed to lose what isn't saved.
 */
export function goBack(window = topWindow(), isConfirmed = false): void {
  if (window.onBack) window.onBack(isConfirmed)
  else removeWindow(window)
}

const exposedFunctions = new WeakMap<object, Map<string, (...args: any[]) => unknown>>()
export const exposedFunctionsOf = (pageHost: object) => {
  const functions = exposedFunctions.get(pageHost) ?? new Map()
  exposedFunctions.set(pageHost, functions)
  return functions
}

function findPageHost(windowName: string, frameName: string) {
  const hostWindow = findWindow(windowName)
  if (!frameName || !hostWindow) return hostWindow
  const members = hostWindow.groups.flatMap(group => group.members)
  return hostWindow.frames.find(one => one.name === frameName) ?? members.find(one => one.name === frameName)
}

/** Calls a function that a page of an open window has exposed; does nothing when there is none. */
export function callPageFunction(
  windowName: string,
  frameName: string,
  functionName: string,
  ...args: unknown[]
): unknown {
  const pageHost = findPageHost(windowName, frameName)
  return pageHost && exposedFunctionsOf(pageHost).get(functionName)?.(...args.map(deepCopy))
}

/** Starts the page of a window or frame afresh with the parameters it has. */
export function reloadPage(windowName: string, frameName = ''): void {
  const pageHost = findPageHost(windowName, frameName)
  if (pageHost instanceof AppWindow) pageHost.restart(pageHost.pageParam)
  else if (pageHost) pageHost.version++
}

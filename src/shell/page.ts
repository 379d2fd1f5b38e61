import { inject, onScopeDispose, shallowReactive, watch, type InjectionKey } from 'vue'
import { deepCopy } from './deepCopy'
import {
  onEvent,
  sendEvent,
  type EventName,
  type EventPayloads,
  type EventNameWith,
  type EventSender,
  type SentEvent
} from './events'
import {
  Frame,
  FrameGroup,
  isMemberShown,
  nameOf,
  type FrameOptions,
  type GroupOptions,
  type GroupPlace
} from './frames'
import { loadPage, resolvePageAddress } from './registry'
import { actForPage, currentContext, untilInFront, resumeContext, contextOf, whenInFront } from './tapContext'
import {
  closeThisWindow,
  exposedFunctionsOf,
  goBack,
  isCovered,
  nameOfOpenWindow,
  windows,
  AppWindow,
  type LoadingIndicatorOptions
} from './windows'

/** Where a page is shown: in the window itself, in a frame of it, or in one of its groups. */
export interface PagePlace {
  window: AppWindow
  frame?: Frame
  groupPlace?: GroupPlace
}

export interface PullTexts {
  pull?: string
  release?: string
  loading?: string
}

export const pageKey: InjectionKey<PageContext<any>> = Symbol('page')

/** The page that the calling component belongs to. */
export function usePage<P = Record<string, any>>(): PageContext<P> {
  const page = inject(pageKey)
  if (!page) throw new Error('usePage works in the setup of a page and of what it shows')
  return page
}

export type { PageContext as Page }

export class PageContext<P = Record<string, any>> {
  readonly path: string
  readonly pageParam: P
  closed = false
  /** The element that the page scrolls in; available from `onMounted` on. */
  element!: HTMLElement
  readonly pullDown = shallowReactive({
    on: false,
    isLoading: false,
    texts: {} as PullTexts,
    handler: () => {}
  })
  readonly scrollEndHandlers: { handler: () => void; threshold: number }[] = []
  private place: PagePlace
  private readonly version: number
  private readonly closeHandlers: (() => void)[] = []
  private readonly listeners = new Set<{
    eventName: string
    handler: (payload: any, sender: EventSender) => void
  }>()

  constructor(path: string, pageParam: P, place: PagePlace) {
    this.path = path
    this.pageParam = pageParam
    this.place = place
    this.version = place.window.version
  }

  get windowName() {
    return this.place.window.name
  }
  /** The window as an object, to keep data with it. */
  get hostWindow(): AppWindow {
    return this.place.window
  }
  /** The window's title, with the person it is about where the title doesn't name them. */
  get heading() {
    const windowElement = document.querySelector(`[data-id="${this.hostWindow.id}"]`)
    const textOf = (selector: string) => windowElement?.querySelector(selector)?.textContent.trim() ?? ''
    const [title, personName] = [textOf('h1'), textOf('[data-about]')]
    return title.includes(personName) ? title : `${title} ${personName}`
  }
  /** True in the app's first window, which has nothing to go back to. */
  get isRoot() {
    return this.place.window === windows[0]
  }
  get frameName() {
    return this.place.frame?.name ?? this.place.groupPlace?.member.name ?? ''
  }
  get visible() {
    const { window, frame, groupPlace } = this.place
    if (isCovered(window)) return false
    return frame ? frame.visible : !groupPlace || isMemberShown(groupPlace)
  }
  /** The layer of the page's frame; pages without one lie below, at 0. */
  get layer() {
    return this.place.frame?.layer ?? 0
  }

  /** Runs when the page closes, or at once if it is closed already. */
  onClose(handler: () => void) {
    if (this.closed) handler()
    else this.closeHandlers.push(handler)
  }
  dispose() {
    this.closed = true
    // A window that has started afresh belongs to a new page, so late calls of the old one get a dummy window.
    const { window } = this.place
    if (window.version !== this.version) this.place = { window: new AppWindow(window.options) }
    for (const handler of this.closeHandlers.splice(0)) handler()
  }

  on<Name extends EventName>(
    eventName: Name,
    handle: (payload: EventPayloads[Name], sender: EventSender) => void
  ): () => void {
    const handleForPage = (payload: EventPayloads[Name], sender: EventSender) => {
      actForPage(this)
      handle(payload, sender)
    }
    const listener = { eventName, handler: handleForPage }
    const unsubscribe = onEvent(eventName, handleForPage)
    const stopListening = () => {
      unsubscribe()
      this.listeners.delete(listener)
    }
    this.listeners.add(listener)
    this.onClose(stopListening)
    return stopListening
  }
  /**
   * Handles the events that the page's own window sent while the page was still loading, as on a slow connection. Of
   * equal events only the last counts: the user may have tapped again because nothing happened.
   */
  replayEvents(missedEvents: SentEvent[]) {
    const windowEvents = missedEvents.filter(({ sender }) => sender.windowName === this.windowName)
    const eventTexts = windowEvents.map(sent => JSON.stringify(sent))
    for (const { eventName, payload, sender } of windowEvents.filter(
      (_, index) => eventTexts.lastIndexOf(eventTexts[index]) === index
    ))
      for (const listener of this.listeners)
        if (listener.eventName === eventName) listener.handler(deepCopy(payload), sender)
  }
  /** As `on`, but only for events from the page's own window, because another window may show the same pages. */
  onSameWindow<Name extends EventName>(
    eventName: Name,
    handler: (payload: EventPayloads[Name]) => void
  ): () => void {
    return this.on(eventName, (payload, sender) => sender.windowName === this.windowName && handler(payload))
  }
  send(eventName: EventNameWith<undefined>): void
  send<Name extends EventName>(eventName: Name, payload: EventPayloads[Name]): void
  send<Name extends EventName>(eventName: Name, payload?: any) {
    sendEvent(eventName, payload, { windowName: nameOfOpenWindow(this.hostWindow) })
  }

  /** Lets other pages call this function through `callPageFunction`. */
  exposeFunction(name: string, handler: (...args: any[]) => unknown) {
    const functions = exposedFunctionsOf(
      this.place.frame ?? this.place.groupPlace?.member ?? this.place.window
    )
    functions.set(name, handler)
    this.onClose(() => functions.get(name) === handler && functions.delete(name))
  }

  /** Returns a function that calls `callback`, but does nothing once the page is closed. */
  whileOpen<F extends (...args: any[]) => any>(callback: F): F {
    return ((...args) => (this.closed ? undefined : callback(...args))) as F
  }

  setTimeout(ms: number, callback: () => void): () => void {
    const context = currentContext()
    let isStopped = false
    const timer = setTimeout(async () => {
      if (context) await resumeContext({ ...context, isUserWaiting: false })
      if (!isStopped) callback()
    }, ms)
    const stopTimer = () => {
      isStopped = true
      clearTimeout(timer)
    }
    this.onClose(stopTimer)
    return stopTimer
  }
  setInterval(ms: number, callback: () => void): () => void {
    const timer = setInterval(callback, ms)
    const stopTimer = () => clearInterval(timer)
    this.onClose(stopTimer)
    return stopTimer
  }

  /** Runs after the next paint: for work that need not delay the window. */
  afterPaint(callback: () => void): void {
    const animationFrameId = requestAnimationFrame(() => this.setTimeout(0, callback))
    this.onClose(() => cancelAnimationFrame(animationFrameId))
  }

  /**
   * Resolves once the page's window is in front, and never when the page is closed. Await it before storing what the
   * next page needs. Opening and closing windows waits by itself.
   */
  untilInFront(): Promise<void> {
    return untilInFront({ ...(currentContext() ?? contextOf(this)!), page: this })
  }

  closeWindow() {
    const { window } = this.place
    whenInFront(() => closeThisWindow(window), currentContext() ?? contextOf(this))
  }
  goBack() {
    goBack(this.place.window)
  }
  /** Sets what 返回, the swipe from the edge and the back key do in this window instead of closing it. */
  onBack(handler: (isConfirmed: boolean) => void) {
    const { window } = this.place
    window.onBack = handler
    this.onClose(() => window.onBack === handler && (window.onBack = undefined))
  }

  /** `describe` names unsaved data, such as '检查单尚未开单', that closing or reloading the window would lose. */
  onDescribeUnsaved(describe: () => string | undefined) {
    const { window } = this.place
    window.describeUnsaved = describe
    this.onClose(() => window.describeUnsaved === describe && (window.describeUnsaved = undefined))
  }

  /**
   * Makes the swipe and the back key close a panel before its window. The calling component is the panel, or draws
   * it while `isOpen`.
   */
  onPanelBack(close: () => void, isOpen: () => unknown = () => true) {
    const { panels } = this.place.window
    const panel = { owner: this, isOpen, close }
    panels.push(panel)
    onScopeDispose(() => panels.splice(panels.indexOf(panel), 1))
  }

  /** For a save: the swipe and the back key ask before leaving the window, until the returned function is called. */
  holdForSave(): () => void {
    const { window } = this.place
    const { version } = window
    window.pendingSaveCount++
    return () => {
      if (window.version === version) window.pendingSaveCount--
    }
  }

  /** Shows the loading indicator, and asks before the user leaves, during a save that is no request of the page. */
  trackSave<T>(save: Promise<T>): Promise<T> {
    this.showProgress()
    const release = this.holdForSave()
    return save.finally(() => {
      release()
      this.hideProgress()
    })
  }

  /** Opens a frame in the page's window. If it is open already, it comes to the top at its new position. */
  openFrame(options: FrameOptions) {
    const { frames } = this.place.window
    const pageAddress = options.page ? resolvePageAddress(options.page, this.path) : ''
    const layer = Math.max(0, ...frames.map(frame => frame.layer)) + 1
    const existingFrame = this.findFrame(nameOf(options))
    if (existingFrame && existingFrame.page === pageAddress && existingFrame.options.url === options.url) {
      Object.assign(existingFrame, { options, layer, hidden: false, opener: this.opener })
      if (options.reload) {
        existingFrame.pageParam = new Frame(options, pageAddress).pageParam
        existingFrame.version++
      }
      return
    }
    if (existingFrame) this.closeFrame(existingFrame.name)
    const frame = shallowReactive(new Frame(options, pageAddress, this.opener))
    frame.layer = layer
    frame.fades = options.fade ?? this.place.window.isFullyOpen
    frames.push(frame)
  }
  private get opener() {
    return this.place.groupPlace ?? this.place.frame?.opener
  }
  private findFrame(name: string) {
    return this.place.window.frames.find(frame => frame.name === name)
  }

  /** Without a name, closes the frame that this page is in. */
  closeFrame(name?: string) {
    const frame = name === undefined ? this.place.frame : this.findFrame(name)
    const { frames } = this.place.window
    if (frame && frames.includes(frame)) frames.splice(frames.indexOf(frame), 1)
  }
  /** Whether a frame is open, and neither hidden itself nor with the page that opened it. */
  isFrameShown(name: string) {
    return !!this.findFrame(name)?.visible
  }
  showFrame(name: string) {
    const frame = this.findFrame(name)
    if (frame) frame.hidden = false
  }
  hideFrame(name: string) {
    const frame = this.findFrame(name)
    if (frame) frame.hidden = true
  }
  /** Steps a frame with a web address one page back, or calls `onNoEarlierPage` when there is no earlier page. */
  historyBack(frameName: string, onNoEarlierPage?: () => void) {
    const stepBack = exposedFunctionsOf(this.findFrame(frameName) ?? this).get('historyBack')
    if (stepBack) stepBack(onNoEarlierPage)
    else onNoEarlierPage?.()
  }

  openGroup(options: GroupOptions): FrameGroup {
    const { frames, groups } = this.place.window
    this.findGroup(options.name)?.close()
    const group = shallowReactive(
      new FrameGroup(options, page => resolvePageAddress(page, this.path), this.opener)
    )
    group.close = () => {
      if (groups.includes(group)) groups.splice(groups.indexOf(group), 1)
      // Frames and groups that the group's pages have opened close with it.
      const isOpenedByGroup = ({ opener }: Frame | FrameGroup) => opener?.group === group
      for (const { name } of frames.filter(isOpenedByGroup)) this.closeFrame(name)
      for (const innerGroup of groups.filter(isOpenedByGroup)) innerGroup.close()
    }
    for (const member of group.members) loadPage(member.page).catch(() => {})
    groups.push(group)
    return group
  }
  findGroup(name: string) {
    return this.place.window.groups.find(group => group.name === name)
  }

  /** Shows the loading indicator. A window has only one, so any of its pages can hide it. */
  showProgress(progress: LoadingIndicatorOptions = {}): LoadingIndicatorOptions | void {
    return (this.place.window.progress = { text: '加载中...', modal: true, ...progress })
  }
  /** Hides the loading indicator. If `progress` is given, only that one, and not a newer one in its place. */
  hideProgress(progress?: LoadingIndicatorOptions | void) {
    const { window } = this.place
    if (!progress || progress === window.progress) window.progress = undefined
  }

  /** Runs each time the user reaches the end of the page, also for a drag on a page shorter than the screen. */
  onScrollEnd(handler: () => void, threshold = 0) {
    this.scrollEndHandlers.push({ handler, threshold })
  }

  onPullDown(handler: () => void, texts: PullTexts = {}) {
    const { pullDown } = this
    Object.assign(pullDown, { on: true, handler, texts })
    return {
      start: () => {
        pullDown.isLoading = true
        handler()
      },
      end: () => (pullDown.isLoading = false)
    }
  }

  /** Runs when the page can be seen again after it was covered or hidden. */
  onShown(handler: () => void) {
    watch(
      () => this.visible,
      visible => visible && handler()
    )
  }

  /**
   * The window counts as seen once `isLoaded` holds while the page is visible. A user who leaves a critical value
   * before that is notified of it again.
   */
  markSeenWhen(isLoaded: () => unknown) {
    watch(
      () => this.visible && !!isLoaded(),
      isSeen => {
        if (isSeen) this.hostWindow.seenVersion = this.version
      },
      { immediate: true }
    )
  }

  /** The element's rectangle within the window, for placing frames beside it. */
  rectOf(element: Element): DOMRect {
    const { left, top, width, height } = element.getBoundingClientRect()
    const windowRect = element.closest('.window')!.getBoundingClientRect()
    return new DOMRect(left - windowRect.left, top - windowRect.top, width, height)
  }
}

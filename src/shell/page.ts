import { inject, onScopeDispose, shallowReactive, watch, type InjectionKey } from 'vue'
import { copy } from './copy'
import { onEvent, send, type EventName, type Events, type EventWith, type Sender, type Sent } from './events'
import { Frame, FrameGroup, isShown, nameOf, type FrameOptions, type GroupOptions } from './frames'
import { loadPage, resolvePage } from './registry'
import { actFor, currentTurn, inFront, resumeTurn, turnOf, whenInFront } from './turn'
import {
  closeThis,
  functionsOf,
  goBack,
  isCovered,
  nameIfOpen,
  windows,
  Window,
  type Progress
} from './windows'

/** Where a page is shown: in the window itself, in a frame of it, or in one of its groups. */
export interface Place {
  window: Window
  frame?: Frame
  inGroup?: Frame['opener']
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
  readonly pull = shallowReactive({ on: false, loading: false, texts: {} as PullTexts, handler: () => {} })
  readonly scrollEnds: { handler: () => void; threshold: number }[] = []
  private place: Place
  private readonly version: number
  private readonly ends: (() => void)[] = []
  private readonly listeners = new Set<{ event: string; handler: (payload: any, from: Sender) => void }>()

  constructor(path: string, pageParam: P, place: Place) {
    this.path = path
    this.pageParam = pageParam
    this.place = place
    this.version = place.window.version
  }

  get window() {
    return this.place.window.name
  }
  /** The window as an object, to keep data with it. */
  get host(): Window {
    return this.place.window
  }
  /** The window's title, with the person it is about where the title doesn't name them. */
  get heading() {
    const view = document.querySelector(`[data-id="${this.host.id}"]`)
    const textOf = (selector: string) => view?.querySelector(selector)?.textContent.trim() ?? ''
    const [title, person] = [textOf('h1'), textOf('[data-about]')]
    return title.includes(person) ? title : `${title} ${person}`
  }
  /** True in the app's first window, which has nothing to go back to. */
  get isRoot() {
    return this.place.window === windows[0]
  }
  get frame() {
    return this.place.frame?.name ?? this.place.inGroup?.member.name ?? ''
  }
  get visible() {
    const { window, frame, inGroup } = this.place
    if (isCovered(window)) return false
    return frame ? frame.visible : !inGroup || isShown(inGroup)
  }
  /** The layer of the page's frame; pages without one lie below, at 0. */
  get layer() {
    return this.place.frame?.layer ?? 0
  }

  /** Runs when the page closes, or at once if it is closed already. */
  onClose(end: () => void) {
    if (this.closed) end()
    else this.ends.push(end)
  }
  end() {
    this.closed = true
    // A window that has started afresh belongs to a new page, so late calls of the old one get a dummy window.
    const { window } = this.place
    if (window.version !== this.version) this.place = { window: new Window(window.options) }
    for (const end of this.ends.splice(0)) end()
  }

  on<Event extends EventName>(
    event: Event,
    handle: (payload: Events[Event], from: Sender) => void
  ): () => void {
    const handler = (payload: Events[Event], from: Sender) => {
      actFor(this)
      handle(payload, from)
    }
    const listener = { event, handler }
    const leave = onEvent(event, handler)
    const stop = () => {
      leave()
      this.listeners.delete(listener)
    }
    this.listeners.add(listener)
    this.onClose(stop)
    return stop
  }
  /**
   * Handles the events that the page's own window sent while the page was still loading, as on a slow connection. Of
   * equal events only the last counts: the user may have tapped again because nothing happened.
   */
  catchUp(missed: Sent[]) {
    const own = missed.filter(({ from }) => from.window === this.window)
    const texts = own.map(sent => JSON.stringify(sent))
    for (const { event, payload, from } of own.filter((_, at) => texts.lastIndexOf(texts[at]) === at))
      for (const listener of this.listeners)
        if (listener.event === event) listener.handler(copy(payload), from)
  }
  /** As `on`, but only for events from the page's own window, because another window may show the same pages. */
  onOwn<Event extends EventName>(event: Event, handler: (payload: Events[Event]) => void): () => void {
    return this.on(event, (payload, from) => from.window === this.window && handler(payload))
  }
  send(event: EventWith<undefined>): void
  send<Event extends EventName>(event: Event, payload: Events[Event]): void
  send<Event extends EventName>(event: Event, payload?: any) {
    send(event, payload, { window: nameIfOpen(this.host) })
  }

  /** Lets other pages call this function through `run`. */
  expose(name: string, handler: (...args: any[]) => unknown) {
    const functions = functionsOf(this.place.frame ?? this.place.inGroup?.member ?? this.place.window)
    functions.set(name, handler)
    this.onClose(() => functions.get(name) === handler && functions.delete(name))
  }

  /** Returns a function that calls `run`, but does nothing once the page is closed. */
  guard<F extends (...args: any[]) => any>(run: F): F {
    return ((...args) => (this.closed ? undefined : run(...args))) as F
  }

  after(ms: number, run: () => void): () => void {
    const turn = currentTurn()
    let isStopped = false
    const timer = setTimeout(async () => {
      if (turn) await resumeTurn({ ...turn, isTapped: false })
      if (!isStopped) run()
    }, ms)
    const stop = () => {
      isStopped = true
      clearTimeout(timer)
    }
    this.onClose(stop)
    return stop
  }
  every(ms: number, run: () => void): () => void {
    const timer = setInterval(run, ms)
    const stop = () => clearInterval(timer)
    this.onClose(stop)
    return stop
  }

  /** Runs after the next paint: for work that need not delay the window. */
  afterPaint(run: () => void): void {
    const frame = requestAnimationFrame(() => this.after(0, run))
    this.onClose(() => cancelAnimationFrame(frame))
  }

  /**
   * Resolves once the page's window is in front, and never when the page is closed. Await it before storing what the
   * next page needs. Opening and closing windows waits by itself.
   */
  inFront(): Promise<void> {
    return inFront({ ...(currentTurn() ?? turnOf(this)!), page: this })
  }

  closeWindow() {
    const { window } = this.place
    whenInFront(() => closeThis(window), currentTurn() ?? turnOf(this))
  }
  goBack() {
    goBack(this.place.window)
  }
  /** Sets what 返回, the swipe from the edge and the back key do in this window instead of closing it. */
  onBack(handler: (isAsked: boolean) => void) {
    const { window } = this.place
    window.back = handler
    this.onClose(() => window.back === handler && (window.back = undefined))
  }

  /** `describe` names unsaved data, such as '检查单尚未开单', that closing or reloading the window would lose. */
  onUnsaved(describe: () => string | undefined) {
    const { window } = this.place
    window.unsaved = describe
    this.onClose(() => window.unsaved === describe && (window.unsaved = undefined))
  }

  /**
   * Makes the swipe and the back key close a panel before its window. The calling component is the panel, or draws
   * it while `isOpen`.
   */
  onPanelBack(close: () => void, isOpen: () => unknown = () => true) {
    const { panels } = this.place.window
    const panel = { on: this, isOpen, close }
    panels.push(panel)
    onScopeDispose(() => panels.splice(panels.indexOf(panel), 1))
  }

  /** For a save: the swipe and the back key ask before leaving the window, until the returned function is called. */
  holdForSave(): () => void {
    const { window } = this.place
    const { version } = window
    window.saves++
    return () => {
      if (window.version === version) window.saves--
    }
  }

  /** Shows the loading indicator, and asks before the user leaves, during a save that is no request of the page. */
  saving<T>(save: Promise<T>): Promise<T> {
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
    const page = options.page ? resolvePage(options.page, this.path) : ''
    const layer = Math.max(0, ...frames.map(frame => frame.layer)) + 1
    const open = this.frameNamed(nameOf(options))
    if (open && open.page === page && open.options.url === options.url) {
      Object.assign(open, { options, layer, hidden: false, opener: this.opener })
      if (options.reload) {
        open.pageParam = new Frame(options, page).pageParam
        open.version++
      }
      return
    }
    if (open) this.closeFrame(open.name)
    const frame = shallowReactive(new Frame(options, page, this.opener))
    frame.layer = layer
    frame.fades = options.fade ?? this.place.window.settled
    frames.push(frame)
  }
  private get opener() {
    return this.place.inGroup ?? this.place.frame?.opener
  }
  private frameNamed(name: string) {
    return this.place.window.frames.find(frame => frame.name === name)
  }

  /** Without a name, closes the frame that this page is in. */
  closeFrame(name?: string) {
    const frame = name === undefined ? this.place.frame : this.frameNamed(name)
    const { frames } = this.place.window
    if (frame && frames.includes(frame)) frames.splice(frames.indexOf(frame), 1)
  }
  /** Whether a frame is open, and neither hidden itself nor with the page that opened it. */
  isFrameShown(name: string) {
    return !!this.frameNamed(name)?.visible
  }
  showFrame(name: string) {
    const frame = this.frameNamed(name)
    if (frame) frame.hidden = false
  }
  hideFrame(name: string) {
    const frame = this.frameNamed(name)
    if (frame) frame.hidden = true
  }
  /** Steps a frame with a web address one page back, or calls `atFirst` when there is no earlier page. */
  historyBack(name: string, atFirst?: () => void) {
    const stepBack = functionsOf(this.frameNamed(name) ?? this).get('historyBack')
    if (stepBack) stepBack(atFirst)
    else atFirst?.()
  }

  openGroup(options: GroupOptions): FrameGroup {
    const { frames, groups } = this.place.window
    this.group(options.name)?.close()
    const group = shallowReactive(new FrameGroup(options, page => resolvePage(page, this.path), this.opener))
    group.close = () => {
      if (groups.includes(group)) groups.splice(groups.indexOf(group), 1)
      // Frames and groups that the group's pages have opened close with it.
      const isOurs = ({ opener }: Frame | FrameGroup) => opener?.group === group
      for (const { name } of frames.filter(isOurs)) this.closeFrame(name)
      for (const inner of groups.filter(isOurs)) inner.close()
    }
    for (const member of group.members) loadPage(member.page).catch(() => {})
    groups.push(group)
    return group
  }
  group(name: string) {
    return this.place.window.groups.find(group => group.name === name)
  }

  /** Shows the loading indicator. A window has only one, so any of its pages can hide it. */
  showProgress(progress: Progress = {}): Progress | void {
    return (this.place.window.progress = { text: '加载中...', modal: true, ...progress })
  }
  /** Hides the loading indicator. If `shown` is given, only that one, and not a newer one in its place. */
  hideProgress(shown?: Progress | void) {
    const { window } = this.place
    if (!shown || shown === window.progress) window.progress = undefined
  }

  /** Runs each time the user reaches the end of the page, also for a drag on a page shorter than the screen. */
  onScrollEnd(handler: () => void, threshold = 0) {
    this.scrollEnds.push({ handler, threshold })
  }

  onPullDown(handler: () => void, texts: PullTexts = {}) {
    const { pull } = this
    Object.assign(pull, { on: true, handler, texts })
    return {
      start: () => {
        pull.loading = true
        handler()
      },
      end: () => (pull.loading = false)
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
  countsAsSeen(isLoaded: () => unknown) {
    watch(
      () => this.visible && !!isLoaded(),
      isSeen => {
        if (isSeen) this.host.seenVersion = this.version
      },
      { immediate: true }
    )
  }

  /** The element's rectangle within the window, for placing frames beside it. */
  rectOf(element: Element): DOMRect {
    const { left, top, width, height } = element.getBoundingClientRect()
    const window = element.closest('.window')!.getBoundingClientRect()
    return new DOMRect(left - window.left, top - window.top, width, height)
  }
}

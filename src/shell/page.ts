import { inject, onScopeDispose, shallowReactive, watch, type InjectionKey } from 'vue'
import { copy } from './copy'
import { onEvent, send, type Payload, type Sender, type Sent } from './events'
import { Frame, FrameGroup, isShown, nameOf, type FrameOptions, type GroupOptions } from './frames'
import { loadPage, resolvePage } from './registry'
import { actFor, currentTurn, inFront, takeTurn, turnOf, whenInFront } from './turn'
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

/** Where a page lives: a window itself, a frame of it, or a place in one of its groups. */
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

/** What the table of events says, unless the listener names a type for an event that isn't there. */
type Heard<T, Event extends string> = [T] extends [never] ? Payload<Event> : T

export class PageContext<P = Record<string, any>> {
  readonly path: string
  readonly pageParam: P
  closed = false
  /** The page's scroller; there once the page stands. */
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
  /** The window itself, to keep something with it. */
  get host(): Window {
    return this.place.window
  }
  /** What the window calls itself, and the person it is about where its title doesn't say so. */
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
  /** Frames lie over one another and over all else. */
  get layer() {
    return this.place.frame?.layer ?? 0
  }

  /** Ends with the page, whatever ends it. */
  onClose(end: () => void) {
    if (this.closed) end()
    else this.ends.push(end)
  }
  end() {
    this.closed = true
    // A window that has started afresh belongs to another page by now: what comes late for this one doesn't reach it.
    const { window } = this.place
    if (window.version !== this.version) this.place = { window: new Window(window.options) }
    for (const end of this.ends.splice(0)) end()
  }

  on<T = never, Event extends string = string>(
    event: Event,
    handle: (payload: Heard<T, Event>, from: Sender) => void
  ): () => void {
    const handler = (payload: Heard<T, Event>, from: Sender) => {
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
   * Hears what its own window sent while the page was being fetched: on a slow line the user is quicker. A tap that
   * was repeated because nothing happened counts once, in its last place.
   */
  catchUp(missed: Sent[]) {
    const own = missed.filter(({ from }) => from.window === this.window)
    const texts = own.map(sent => JSON.stringify(sent))
    for (const { event, payload, from } of own.filter((_, at) => texts.lastIndexOf(texts[at]) === at))
      for (const listener of this.listeners)
        if (listener.event === event) listener.handler(copy(payload), from)
  }
  /** As `on`, but hears pages of this window alone: another one may show the same pages. */
  onOwn<T = never, Event extends string = string>(
    event: Event,
    handler: (payload: Heard<T, Event>) => void
  ): () => void {
    return this.on<T, Event>(event, (payload, from) => from.window === this.window && handler(payload))
  }
  send<Event extends string>(event: Event, payload?: Payload<Event>) {
    send(event, payload, { window: nameIfOpen(this.host) })
  }

  /** Lets other pages call this function through `run`. */
  expose(name: string, handler: (...args: any[]) => unknown) {
    const functions = functionsOf(this.place.frame ?? this.place.inGroup?.member ?? this.place.window)
    functions.set(name, handler)
    this.onClose(() => functions.get(name) === handler && functions.delete(name))
  }

  /** The same function, silent once the page is closed. */
  guard<F extends (...args: any[]) => any>(run: F): F {
    return ((...args) => (this.closed ? undefined : run(...args))) as F
  }

  after(ms: number, run: () => void): () => void {
    const turn = currentTurn()
    let isStopped = false
    const timer = setTimeout(async () => {
      if (turn) await takeTurn({ ...turn, isTapped: false })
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

  /** Runs when all that stands by now has been painted: for what need not hold the window up. */
  afterPaint(run: () => void): void {
    const frame = requestAnimationFrame(() => this.after(0, run))
    this.onClose(() => cancelAnimationFrame(frame))
  }

  /**
   * Ends at once, or when the window is in front again; never when the page is closed. For what a late answer
   * stores in order to open a page: opening and closing windows waits by itself.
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
  /** Replaces closing as what 返回, the swipe from the edge and the back key do in this window. */
  onBack(handler: (isAsked: boolean) => void) {
    const { window } = this.place
    window.back = handler
    this.onClose(() => window.back === handler && (window.back = undefined))
  }

  /** Tells what of this page isn't saved, for whoever would close its window. */
  onUnsaved(tell: () => string | undefined) {
    const { window } = this.place
    window.unsaved = tell
    this.onClose(() => window.unsaved === tell && (window.unsaved = undefined))
  }

  /**
   * The calling component is a panel, or draws one while `isOpen`: the swipe and the back key close it first, and leave
   * its window open.
   */
  onPanelBack(close: () => void, isOpen: () => unknown = () => true) {
    const { panels } = this.place.window
    const panel = { on: this, isOpen, close }
    panels.push(panel)
    onScopeDispose(() => panels.splice(panels.indexOf(panel), 1))
  }

  /** A save runs: the swipe and the back key don't leave its window unasked. Ends with the returned function. */
  holdForSave(): () => void {
    const { window } = this.place
    const { version } = window
    window.saves++
    return () => {
      if (window.version === version) window.saves--
    }
  }

  /** Covers the window, and holds it, until something has been saved elsewhere than by a request of the page. */
  saving<T>(answer: Promise<T>): Promise<T> {
    this.showProgress()
    const release = this.holdForSave()
    return answer.finally(() => {
      release()
      this.hideProgress()
    })
  }

  /** The frame lies in the window, whoever opens it; an open one is shown on top in its new place. */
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

  /** Without a name: the frame that this page is in. */
  closeFrame(name?: string) {
    const frame = name === undefined ? this.place.frame : this.frameNamed(name)
    const { frames } = this.place.window
    if (frame && frames.includes(frame)) frames.splice(frames.indexOf(frame), 1)
  }
  /** Open, and neither hidden itself nor together with the page that opened it. */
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
  /** Steps a frame with a web address one page back, or does `atFirst` when there is no earlier one. */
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
      // What its pages have opened goes with them.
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

  /** The window's one waiting sign: whoever hides it, it is gone. */
  showProgress(progress: Progress = {}): Progress | void {
    return (this.place.window.progress = { text: '加载中...', modal: true, ...progress })
  }
  /** With the sign that `showProgress` gave: only if no other has taken its place since. */
  hideProgress(own?: Progress | void) {
    const { window } = this.place
    if (!own || own === window.progress) window.progress = undefined
  }

  /** Once for each arrival at the end of the page, also for a drag on a page shorter than the screen. */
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

  /** The page can be seen again after it was covered or hidden. */
  onShown(handler: () => void) {
    watch(
      () => this.visible,
      visible => visible && handler()
    )
  }

  /**
   * The window counts as seen once `isThere` holds while the page is in sight. Who leaves a critical value before that is
   * notified of it again.
   */
  countsAsSeen(isThere: () => unknown) {
    watch(
      () => this.visible && !!isThere(),
      isSeen => {
        if (isSeen) this.host.seenVersion = this.version
      },
      { immediate: true }
    )
  }

  /** Where an element stands in the window, for frames that lie beside it. */
  placeOf(element: Element): DOMRect {
    const { left, top, width, height } = element.getBoundingClientRect()
    const window = element.closest('.window')!.getBoundingClientRect()
    return new DOMRect(left - window.left, top - window.top, width, height)
  }
}

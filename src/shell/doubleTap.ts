/** As long as something must have been in sight before a second tap can mean it, and as far as that may stray, in px. */
const PAUSE = 500
const REACH = 24
/** Taps that follow each other faster than this, in ms, are one hurry: nobody has looked up in between. */
const HURRY = 400
/** How soon it is looked again what lies there, in ms, and how often after a change: a window needs a moment to arrive. */
const NEXT_LOOK = 100
const LOOKS = 5

/** The values of a wheel turn under the finger: it is tapped as a whole. */
const controlOf = (hit: Element) =>
  hit.closest('.van-picker-column') ?? hit.closest('button, a, label, summary, [role=button]') ?? hit

/**
 * Where a control stands, and in which row. After "删除" the list may draw the next patient's row with the same elements:
 * the button under the finger is the same element then, but not the same button. Nor is one that was locked until what it
 * decides on had come.
 */
function stateOf(control: Element) {
  const { left, top } = control.getBoundingClientRect()
  const row = control.closest('[role=listitem]')?.textContent
  return { left, top, row, isLocked: control.matches(':disabled') }
}

/** What a finger that comes down here hits. */
const hitAt = (x: number, y: number) => document.elementFromPoint(x, y)

/** What lies over a window or question on its way here, and those on their way out. */
const COVERS = '.shield, .guard, .dialog-leave-active, .overlay.leaving'

const isCover = (hit: Element) => !!hit.closest(COVERS)

/** What can be seen here. The frame of a closing panel goes with it. */
function seenAt(x: number, y: number) {
  const hit = hitAt(x, y)
  if (!hit || !isCover(hit)) return hit
  const isGoing = (element: Element) => isCover(element) || !!element.querySelector('.overlay.leaving')
  return document.elementsFromPoint(x, y).find(element => !isGoing(element))
}

function controlsAround({ clientX, clientY }: MouseEvent, elementAt: typeof seenAt) {
  const steps = [-REACH, 0, REACH]
  const found = steps.flatMap(dx => steps.map(dy => elementAt(clientX + dx, clientY + dy)))
  return found.filter(element => !!element).map(controlOf)
}

/** A list that has loaded again has new elements for the same rows: the new button stands for the former one. */
function isRedrawn(former: Element, control: Element) {
  if (former.isConnected) return false
  let whole: Element | null = control
  for (; former.parentElement; former = former.parentElement) whole = whole?.parentElement ?? null
  return former.isEqualNode(whole)
}

/** The layout is done then, and a look costs little. */
const painted = () => new Promise(done => requestAnimationFrame(() => setTimeout(done)))

/** What is drawn has changed. */
const changeOf = (root: HTMLElement) =>
  new Promise<void>(done => {
    const observer = new MutationObserver(() => {
      observer.disconnect()
      done()
    })
    observer.observe(root, { subtree: true, childList: true, attributes: true, characterData: true })
  })

class Tap {
  private readonly control: Element
  private readonly around: Map<Element, ReturnType<typeof stateOf>>
  private readonly others: Element[]
  /** What lies there by now, and since when that is on the screen. */
  private seen: { control: Element; row?: string; isLocked: boolean; since: number }[] = []
  /** How often that has been looked at since the page has changed. */
  looks = 0
  /** When a tap was held back here that had followed without a pause. */
  heldBack = -Infinity

  constructor(private readonly event: MouseEvent) {
    this.control = controlOf(event.target as Element)
    const around = new Set([this.control, ...controlsAround(event, hitAt)])
    this.around = new Map(Array.from(around, control => [control, stateOf(control)]))
    this.others = [...document.querySelectorAll(this.control.localName)]
  }

  look() {
    this.looks++
    const since = performance.now()
    // While it slides in, it can be seen already.
    this.seen = controlsAround(this.event, seenAt).map((control, point) => {
      const { row, isLocked } = stateOf(control)
      const before = this.seen[point]
      const isSame = before?.control === control && before.row === row && before.isLocked === isLocked
      return isSame ? before : { control, row, isLocked, since }
    })
  }

  isAt({ clientX, clientY }: MouseEvent) {
    return Math.hypot(clientX - this.event.clientX, clientY - this.event.clientY) < REACH
  }

  holdBack({ timeStamp }: MouseEvent) {
    if (timeStamp - Math.max(this.event.timeStamp, this.heldBack) < HURRY) this.heldBack = timeStamp
  }

  /** Whether the finger found there what this tap left there. */
  knows(control: Element) {
    const then = this.around.get(control)
    if (!then) return !this.others.includes(control) && isRedrawn(this.control, control)
    const now = stateOf(control)
    // The tapped control may move by its own effect, as a "+" beside a growing number.
    const isInPlace = control === this.control || (now.left === then.left && now.top === then.top)
    return isInPlace && now.row === then.row
  }

  /** Whether the next tap may still be meant for what this one found: nobody can have seen yet what lies there now. */
  isRepeatedBy(next: Tap) {
    if (!this.isAt(next.event) || this.knows(next.control)) return false
    const { timeStamp } = next.event
    // A keypad comes with the tap itself, and a first digit that is lost makes another number.
    if (next.control.closest('.digits')) return timeStamp - this.event.timeStamp < PAUSE
    if (this.looks < LOOKS) this.look()
    const since = this.seen.filter(({ control }) => control === next.control).map(one => one.since)
    if (timeStamp - Math.max(...since) < PAUSE) return true
    // Whoever goes back through several windows needn't look up.
    return timeStamp - this.heldBack < HURRY && !next.control.matches('.header-left')
  }
}

/**
 * A tap is meant for what lay there when the finger came down, and the second tap of a double tap for what lay there at
 * the first one. It does nothing to what has taken its place since, until that has been in sight for a moment and the
 * finger has paused: a window, a button that came with an answer, the row below a closed frame, the next patient in a
 * list that has loaded again.
 */
export function watchDoubleTap(root: HTMLElement, signal: AbortSignal) {
  let last: Tap | undefined
  /** The finger that has come down since, and whether what it hit is too new. */
  let start: Tap | undefined
  let isStray = false
  let byFinger = false

  /** An answer may change what lies there long after the tap. */
  async function watch(tap: Tap) {
    while (tap === last) {
      const change = changeOf(root).then(() => (tap.looks = 0))
      await painted()
      tap.look()
      await (tap.looks < LOOKS ? new Promise(done => setTimeout(done, NEXT_LOOK)) : change)
    }
  }
  const onDown = (event: PointerEvent) => {
    byFinger = event.pointerType !== 'mouse'
    start = byFinger ? new Tap(event) : undefined
    isStray = !!start && !!last?.isRepeatedBy(start)
    // Nor does it take the cursor from a field.
    if (isStray) event.preventDefault()
  }
  // Whoever types, scrolls or swipes goes on with what is there.
  const onLift = (event: PointerEvent) => {
    if (event.type === 'pointercancel' || !start?.isAt(event)) last = undefined
  }
  const onInput = () => void (last = undefined)
  const onClick = (event: MouseEvent) => {
    // Enter clicks too.
    if (!byFinger || !event.isTrusted || !event.detail) return
    const hit = event.target as Element
    const isMeant = !isStray && !isCover(hit) && (!start || start.knows(controlOf(hit)))
    start = undefined
    if (isMeant) void watch((last = new Tap(event)))
    else {
      last?.holdBack(event)
      event.stopPropagation()
      event.preventDefault()
    }
  }
  root.addEventListener('pointerdown', onDown, { capture: true, signal })
  root.addEventListener('pointerup', onLift, { capture: true, signal })
  root.addEventListener('pointercancel', onLift, { capture: true, signal })
  root.addEventListener('beforeinput', onInput, { capture: true, signal })
  root.addEventListener('click', onClick, { capture: true, signal })
}

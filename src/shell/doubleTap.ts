/** As long as the second tap of a slow double tap may take, and as far as it may stray, in px. */
const PAUSE = 500
const REACH = 24

const controlOf = (hit: Element) => hit.closest('button, a, label, summary, [role=button]') ?? hit

/**
 * Where a control stands, and in which row. After "删除" the list may draw the next patient's row with the same elements:
 * the button under the finger is the same element then, but not the same button.
 */
function stateOf(control: Element) {
  const { left, top } = control.getBoundingClientRect()
  return { left, top, row: control.closest('[role=listitem]')?.textContent }
}

/** What a finger that comes down here may hit. */
function controlsAround(x: number, y: number) {
  const steps = [-REACH, 0, REACH]
  const hits = steps.flatMap(dx => steps.map(dy => document.elementFromPoint(x + dx, y + dy)))
  return hits.filter(hit => !!hit).map(controlOf)
}

/** A list that has loaded again has new elements for the same rows: the new button stands for the former one. */
function isRedrawn(former: Element, control: Element) {
  if (former.isConnected) return false
  let whole: Element | null = control
  for (; former.parentElement; former = former.parentElement) whole = whole?.parentElement ?? null
  return former.isEqualNode(whole)
}

class Tap {
  private readonly control: Element
  private readonly around: Map<Element, ReturnType<typeof stateOf>>
  private readonly others: Element[]
  /** When its effect was on the screen. On a slow phone a window may need a second: no tap before that can mean it. */
  private seen = Infinity

  constructor(private readonly event: MouseEvent) {
    const { target, clientX, clientY } = event
    this.control = controlOf(target as Element)
    const around = new Set([this.control, ...controlsAround(clientX, clientY)])
    this.around = new Map(Array.from(around, control => [control, stateOf(control)]))
    this.others = [...document.querySelectorAll(this.control.localName)]
    requestAnimationFrame(() => setTimeout(() => (this.seen = performance.now())))
  }

  isRepeatedBy({ timeStamp, clientX, clientY }: MouseEvent) {
    const { event } = this
    const distance = Math.hypot(clientX - event.clientX, clientY - event.clientY)
    return timeStamp - this.seen < PAUSE && distance < REACH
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
}

/**
 * A tap is meant for what lay there when the finger came down, and the second tap of a double tap for what lay there at
 * the first one. It does nothing to what has taken its place since: a window, a button that came with an answer, the row
 * below a closed frame, the next patient in a list that has loaded again.
 */
export function watchDoubleTap(root: HTMLElement, signal: AbortSignal) {
  let last: Tap | undefined
  /** The finger that has come down since. */
  let start: Tap | undefined
  let byFinger = false

  const isStray = (event: MouseEvent) =>
    !!last?.isRepeatedBy(event) && !last.knows(controlOf(event.target as Element))
  const onDown = (event: PointerEvent) => {
    byFinger = event.pointerType !== 'mouse'
    start = byFinger ? new Tap(event) : undefined
    // Nor does it take the cursor from a field.
    if (byFinger && isStray(event)) event.preventDefault()
  }
  const onClick = (event: MouseEvent) => {
    // Enter clicks too.
    if (!byFinger || !event.isTrusted || !event.detail) return
    const isMeant = !isStray(event) && (!start || start.knows(controlOf(event.target as Element)))
    start = undefined
    if (isMeant) last = new Tap(event)
    else {
      event.stopPropagation()
      event.preventDefault()
    }
  }
  root.addEventListener('pointerdown', onDown, { capture: true, signal })
  root.addEventListener('click', onClick, { capture: true, signal })
}

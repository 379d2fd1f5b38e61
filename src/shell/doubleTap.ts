/** What saves, sends or removes, and what answers a question. */
const DECIDING = '.button, .red, .remove, .decides, .veil button'
/** What types a number. */
const KEYS = '.keys button'
/** With what a keyboard comes or goes, and what calls one. */
const FIELDS = 'input, textarea, [contenteditable]'
const TEXTS = 'input:not([type=radio], [type=checkbox]), textarea, [contenteditable]'
/** As long, in ms, as a glance takes, and as quick as the second tap of a double tap is. */
const GLANCE = 500
const DOUBLE = 300
/** How far from the last tap, in px, a finger may have meant the same place. What decides takes no chances. */
const NEAR = 24
const ASTRAY = 100

interface Tap {
  x: number
  y: number
  time: number
  /** Since the finger last came down. */
  pause: number
  control: Element
  window: Element | null
  state: string
  /** Where the other controls stood, if a keyboard may come for this one. */
  tops: Map<Element, number>
  /** How far the page was pushed up by then. */
  pushed: number
}

const CONTROLS = 'button, a, label, summary, [role=button]'
/** The values of a wheel turn under the finger: it is tapped as a whole. */
const controlOf = (hit: Element) => hit.closest('.van-picker-column') ?? hit.closest(CONTROLS) ?? hit

const rowOf = (element: Element | null) => element?.closest('[role=listitem]')
const windowOf = (control: Element) => control.closest('.window')
/** A frame that is hidden stays in the page. */
const isGone = (control: Element) => !control.isConnected || !!control.closest('.covered')

/** The same element may come to stand for the next patient, or be unlocked. */
const stateOf = (control: Element) => `${control.matches(':disabled')} ${rowOf(control)?.textContent}`

/** How far an iPhone has pushed the page up for its keyboard: the glass, not the page, is what a finger taps. */
const pushed = () => window.visualViewport?.offsetTop ?? 0
const topOf = (control: Element) => control.getBoundingClientRect().top - pushed()

function about(control: Element) {
  const window = windowOf(control)
  const isField = control.closest(FIELDS) ?? control.querySelector(FIELDS)
  const others = isField ? (window ?? document).querySelectorAll(CONTROLS) : []
  const tops = new Map(Array.from(others, other => [other, topOf(other)]))
  return { control, window, state: stateOf(control), tops, pushed: pushed() }
}

/** Tells since when all that stands around a control has been on the screen, as it is and where it is. */
function watchScene(root: HTMLElement, signal: AbortSignal) {
  const changes = new WeakMap<Node, { shown: number }>()
  const observer = new MutationObserver(records => {
    const change = { shown: Infinity }
    // After the next painting.
    requestAnimationFrame(() => setTimeout(() => (change.shown = performance.now())))
    for (const { target, addedNodes } of records)
      for (const node of [target, ...addedNodes, rowOf(target.parentElement)])
        if (node) changes.set(node, change)
  })
  const attributeFilter = ['disabled', 'inert']
  observer.observe(root, { subtree: true, childList: true, characterData: true, attributeFilter })
  signal.addEventListener('abort', () => observer.disconnect())
  return (control: Element) => {
    let latest = 0
    for (let at: Element | null = control; at && at !== root; at = at.parentElement)
      latest = Math.max(latest, changes.get(at)?.shown ?? 0)
    return latest
  }
}

/**
 * Keeps from a hasty finger what it can't have meant. What decides counts once it has been in sight for a moment, and
 * near the last tap only after a pause: whoever taps on and on has read nothing. All else, as the rows of a list to
 * choose from, is safe from a second tap that was meant for what was at the same place before.
 */
export function watchDoubleTap(root: HTMLElement, signal: AbortSignal) {
  const shownSince = watchScene(root, signal)
  /** The last tap that counted, and when the finger last came down. */
  let last: Tap | undefined
  let lastDown = 0
  let start: Tap | undefined
  /** Whether a finger or a pen came down last. */
  let isTouch = false
  let isHasty = false
  /** Whether the number that is being typed lacks a digit: the others would make another number. */
  let isCut = false
  let scroll: Event | undefined
  /** When a keyboard has last come or gone. */
  let resized = 0
  /** Whether a keyboard was in use when the finger came down. Even a tap that doesn't count takes the focus from it. */
  let isTyping = false

  /** A page scrolls by itself when a field near its edge gets the focus, but for what is pinned to an edge. */
  function hasScrolled({ time }: Tap, control: Element) {
    const isMoved = !!scroll && scroll.timeStamp > time && (scroll.target as Node).contains(control)
    return isMoved && !control.closest('.foot, .pinned')
  }

  /** Whether a keyboard that came or went, maybe late, has moved this. */
  const isMoved = ({ time, tops }: Tap, control: Element) =>
    resized > time && Math.abs((tops.get(control) ?? NaN) - topOf(control)) > 1

  /** Whether the finger came down before this was there: it has come, or what was tapped has gone. */
  const isNewTo = (tap: Tap, control: Element) =>
    (tap.control !== control || tap.state !== stateOf(control)) &&
    (isGone(tap.control) ||
      shownSince(control) > tap.time ||
      isMoved(tap, control) ||
      hasScrolled(tap, control))

  /** Whether another button gets the tap since something has slid in below the finger, or gone from there. */
  function goesAstray({ x, y, control }: Tap, clicked: Element) {
    if (clicked === control || !clicked.matches('button, a, label, summary')) return false
    const hit = document.elementFromPoint(x, y)
    return !hit || controlOf(hit) !== control
  }

  function comesTooSoon({ x, y, time, pause, control, pushed }: Tap) {
    const distance = last ? Math.hypot(x - last.x, y - pushed - last.y + last.pushed) : Infinity
    const isElsewhere = !!last && last.window !== windowOf(control)
    const isNew = isElsewhere || (!!last && isNewTo(last, control))
    // A keyboard that has gone keeps nobody from an answer elsewhere.
    const moved = last && (isTyping || distance <= ASTRAY) && isMoved(last, control) ? resized : 0
    const inSight = time - Math.max(shownSince(control), moved)
    if (isCut && control.closest('.keypad')) return true
    if (control.matches(DECIDING)) {
      if (distance > ASTRAY) return inSight < DOUBLE
      // What a star has saved, its second tap would take back.
      return inSight < GLANCE || ((isNew || control === last?.control) && pause < GLANCE)
    }
    if (!isNew || distance > ASTRAY) return false
    const sinceLast = time - last!.time
    // In the list of a new window, one tap may choose for good, and the list may come late.
    const isLate = sinceLast - inSight > DOUBLE
    if (distance >= NEAR) return isElsewhere && (isLate ? inSight : sinceLast) < DOUBLE
    // Whoever goes back through several windows, or types a number, needn't look up.
    if (control.closest('.header-left, .keys')) return pause < DOUBLE
    // What lay below a dialog can be seen since the tap that has closed it.
    return Math.min(inSight, sinceLast) < GLANCE
  }

  const onDown = (event: PointerEvent) => {
    const { pointerType, clientX: x, clientY: y, timeStamp: time, target } = event
    const tap = { x, y, time, pause: time - lastDown, ...about(controlOf(target as Element)) }
    // 确定 has ended the number, though a busy phone has yet to click it.
    const isAnswered = !!start?.control.matches('.keypad .decides') && time - start.time < GLANCE
    if (isAnswered && tap.control.matches(KEYS)) return
    isTouch = pointerType !== 'mouse'
    isTyping = (isHasty && isTyping) || !!document.activeElement?.matches(TEXTS)
    start = isTouch ? tap : undefined
    isCut &&= tap.pause < GLANCE
    isHasty = !!start && comesTooSoon(start)
    lastDown = time
    if (!start || !tap.control.matches(KEYS)) return
    isCut ||= isHasty
    if (isHasty) return
    // A key counts as soon as it is touched: a finger that slips, or one of two at once, doesn't click.
    last = start
    ;(tap.control as HTMLElement).click()
  }
  /** Whether the last touch, which this click is of, has fallen just beside the keys. */
  const isMissed = ({ clientX, clientY, timeStamp }: MouseEvent) =>
    !!start &&
    !start.control.matches(KEYS) &&
    timeStamp >= start.time &&
    Math.hypot(clientX - start.x, clientY - start.y) < NEAR
  const onClick = (event: MouseEvent) => {
    // Enter clicks too.
    if (!event.isTrusted || !event.detail) return
    const control = controlOf(event.target as Element)
    // Its touch has decided. A busy phone clicks it late: after further touches, their clicks or their end.
    if (isTouch && control.matches(KEYS) && !isMissed(event)) return event.stopPropagation()
    if (!start) return
    isHasty ||= goesAstray(start, control) || isNewTo(start, control)
    // An iPhone gives a tap to a button that it has just missed.
    if (control !== start.control) {
      start = { ...start, ...about(control) }
      isHasty ||= comesTooSoon(start)
    }
    isCut ||= isHasty && control.matches(KEYS)
    if (isHasty) {
      event.stopPropagation()
      event.preventDefault()
    } else last = start
    start = undefined
  }
  // Whoever types or scrolls goes on with what is there.
  const forget = () => (last = start = undefined)
  const noteScroll = (event: Event) => void (scroll = event)
  const noteResize = ({ timeStamp }: Event) => void (resized = timeStamp)
  window.visualViewport?.addEventListener('resize', noteResize, { signal })
  root.addEventListener('scroll', noteScroll, { capture: true, passive: true, signal })
  root.addEventListener('pointerdown', onDown, { capture: true, signal })
  root.addEventListener('click', onClick, { capture: true, signal })
  root.addEventListener('pointercancel', forget, { capture: true, signal })
  root.addEventListener('beforeinput', forget, { capture: true, signal })
}

const CONTROLS = 'button, a, label, summary, [role=button]'
/** With what a keyboard comes or goes. */
const FIELDS = 'input, textarea, [contenteditable]'

/** The values of a wheel turn under the finger: it is tapped as a whole. */
export const controlOf = (hit: Element) => hit.closest('.van-picker-column') ?? hit.closest(CONTROLS) ?? hit

/** A control as it is at a moment. Two of these tell what the screen has done in between. */
export interface Sight {
  control: Element
  window: Element | null
  /** The same element may come to stand for the next patient, or be unlocked. */
  state: string
  /** How far an iPhone has pushed the page up for its keyboard: the glass, not the page, is what a finger taps. */
  pushed: number
  /** Since when it and all that it stands in have been on the screen as they are. */
  shown: number
  /** When it has last scrolled. A page does so by itself when a field near its edge gets the focus. */
  scrolled: number
  /** When a keyboard has last come or gone. */
  resized: number
}

const rowOf = (element: Element | null) => element?.closest('[role=listitem]')
const pushed = () => window.visualViewport?.offsetTop ?? 0
const topOf = (control: Element) => control.getBoundingClientRect().top - pushed()

/** Where the controls around this one stand, if a keyboard may come or go with it. */
export function topsAround(control: Element) {
  const isField = control.closest(FIELDS) ?? control.querySelector(FIELDS)
  const others = isField ? (control.closest('.window') ?? document).querySelectorAll(CONTROLS) : []
  return new Map(Array.from(others, other => [other, topOf(other)]))
}

/** Follows what the screen does, so that a look at a control can tell since when it is as it is. */
export function watchScene(root: HTMLElement, signal: AbortSignal) {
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

  let scroll: Event | undefined
  root.addEventListener('scroll', event => void (scroll = event), { capture: true, signal })
  let resized = 0
  const noteResize = ({ timeStamp }: Event) => void (resized = timeStamp)
  window.visualViewport?.addEventListener('resize', noteResize, { signal })

  return function lookAt(control: Element): Sight {
    let shown = 0
    for (let at: Element | null = control; at && at !== root; at = at.parentElement)
      shown = Math.max(shown, changes.get(at)?.shown ?? 0)
    return {
      control,
      window: control.closest('.window'),
      state: `${control.matches(':disabled')} ${rowOf(control)?.textContent}`,
      pushed: pushed(),
      shown,
      // What is pinned to an edge stays.
      scrolled:
        scroll && !control.closest('.foot, .pinned') && (scroll.target as Node).contains(control)
          ? scroll.timeStamp
          : 0,
      resized
    }
  }
}

type Tap = Sight & { time: number; tops: Map<Element, number> }

/** When a keyboard has moved what is there `now` from where it stood at a tap; 0 if none has. */
export const movedSince = ({ time, tops }: Tap, { control, resized }: Sight) =>
  resized > time && Math.abs((tops.get(control) ?? NaN) - topOf(control)) > 1 ? resized : 0

/** A frame that is hidden stays in the page. */
const isGone = (control: Element) => !control.isConnected || !!control.closest('.covered')

/** Whether what is there `now` is new to a tap: it has come, changed or moved since, or what was tapped has gone. */
export const isNewTo = (tap: Tap, now: Sight) =>
  (tap.control !== now.control || tap.state !== now.state) &&
  (isGone(tap.control) || Math.max(now.shown, now.scrolled, movedSince(tap, now)) > tap.time)

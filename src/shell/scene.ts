const CONTROLS = 'button, a, label, summary, [role=button]'
/** Fields that open or close the soft keyboard. */
const FIELDS = 'input, textarea, [contenteditable]'

/** The control that a tap hits. A picker's wheel counts as one control, because its values turn under the finger. */
export const controlOf = (hit: Element) => hit.closest('.van-picker-column') ?? hit.closest(CONTROLS) ?? hit

/** A control as it is at one moment. Two snapshots show what has changed on the screen in between. */
export interface Snapshot {
  control: Element
  window: Element | null
  /** Changes when the control's row now shows another patient, or when the control is enabled. */
  state: string
  /** How far an iPhone has pushed the page up for its keyboard. Taps are compared by their place on the screen. */
  pushed: number
  /** Since when the control and the elements that contain it have been on the screen unchanged. */
  shown: number
  /** When the control last scrolled. A page does so by itself when a field near its edge gets the focus. */
  scrolled: number
  /** When the soft keyboard last opened or closed. */
  resized: number
}

const rowOf = (element: Element | null) => element?.closest('[role=listitem]')
const pushed = () => window.visualViewport?.offsetTop ?? 0
const topOf = (control: Element) => control.getBoundingClientRect().top - pushed()

/** Positions of the controls around this one, if a tap on it may open or close the keyboard. */
export function topsAround(control: Element) {
  const field = control.closest(FIELDS) ?? control.querySelector(FIELDS)
  const others = field ? (control.closest('.window') ?? document).querySelectorAll(CONTROLS) : []
  return new Map(Array.from(others, other => [other, topOf(other)]))
}

/** Follows what changes on the screen. The returned function takes a snapshot of a control. */
export function watchScreenChanges(root: HTMLElement, signal: AbortSignal) {
  const changes = new WeakMap<Node, { shown: number }>()
  const observer = new MutationObserver(records => {
    const change = { shown: Infinity }
    // Visible only after the next paint.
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
  const onResize = ({ timeStamp }: Event) => void (resized = timeStamp)
  window.visualViewport?.addEventListener('resize', onResize, { signal })

  return function takeSnapshot(control: Element): Snapshot {
    let shown = 0
    for (let at: Element | null = control; at && at !== root; at = at.parentElement)
      shown = Math.max(shown, changes.get(at)?.shown ?? 0)
    return {
      control,
      window: control.closest('.window'),
      state: `${control.matches(':disabled')} ${rowOf(control)?.textContent}`,
      pushed: pushed(),
      shown,
      // A control that is pinned to an edge doesn't scroll.
      scrolled:
        scroll && !control.closest('.foot, .pinned') && (scroll.target as Node).contains(control)
          ? scroll.timeStamp
          : 0,
      resized
    }
  }
}

type Tap = Snapshot & { time: number; tops: Map<Element, number> }

/** When the soft keyboard has moved a control since the tap; 0 if it hasn't. */
export const movedSince = ({ time, tops }: Tap, { control, resized }: Snapshot) =>
  resized > time && Math.abs((tops.get(control) ?? NaN) - topOf(control)) > 1 ? resized : 0

/** A control of a hidden frame counts as gone, though it is still in the page. */
const isGone = (control: Element) => !control.isConnected || !!control.closest('.covered')

/** Whether a control is new since the tap: it has appeared, changed or moved, or the tapped control has gone. */
export const isNewTo = (tap: Tap, current: Snapshot) =>
  (tap.control !== current.control || tap.state !== current.state) &&
  (isGone(tap.control) || Math.max(current.shown, current.scrolled, movedSince(tap, current)) > tap.time)

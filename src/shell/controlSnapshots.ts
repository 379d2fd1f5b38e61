const CONTROL_SELECTOR = 'button, a, label, summary, [role=button]'
/** Fields that open or close the soft keyboard. */
const FIELD_SELECTOR = 'input, textarea, [contenteditable]'

/** The control that a tap hits. A picker's wheel counts as one control, because its values turn under the finger. */
export const controlOf = (tappedElement: Element) =>
  tappedElement.closest('.van-picker-column') ?? tappedElement.closest(CONTROL_SELECTOR) ?? tappedElement

/** A control as it is at one moment. Two snapshots show what has changed on the screen in between. */
export interface ControlSnapshot {
  control: Element
  window: Element | null
  /** Changes when the control's row now shows another patient, or when the control is enabled. */
  state: string
  /** How far an iPhone has pushed the page up for its keyboard. Taps are compared by their place on the screen. */
  keyboardOffset: number
  /** Since when the control and the elements that contain it have been on the screen unchanged. */
  unchangedSince: number
  /** When the control last scrolled. A page does so by itself when a field near its edge gets the focus. */
  scrolledAt: number
  /** When the soft keyboard last opened or closed. */
  resizedAt: number
}

const rowOf = (element: Element | null) => element?.closest('[role=listitem]')
const measureKeyboardOffset = () => window.visualViewport?.offsetTop ?? 0
const topOf = (control: Element) => control.getBoundingClientRect().top - measureKeyboardOffset()

/** Positions of the controls around this one, if a tap on it may open or close the keyboard. */
export function controlTopsAround(control: Element) {
  const field = control.closest(FIELD_SELECTOR) ?? control.querySelector(FIELD_SELECTOR)
  const controls = field ? (control.closest('.window') ?? document).querySelectorAll(CONTROL_SELECTOR) : []
  return new Map(Array.from(controls, other => [other, topOf(other)]))
}

/** Follows what changes on the screen. The returned function takes a snapshot of a control. */
export function watchScreenChanges(root: HTMLElement, signal: AbortSignal) {
  const changesByNode = new WeakMap<Node, { shownAt: number }>()
  const observer = new MutationObserver(records => {
    const change = { shownAt: Infinity }
    // Visible only after the next paint.
    requestAnimationFrame(() => setTimeout(() => (change.shownAt = performance.now())))
    for (const { target, addedNodes } of records)
      for (const node of [target, ...addedNodes, rowOf(target.parentElement)])
        if (node) changesByNode.set(node, change)
  })
  const attributeFilter = ['disabled', 'inert']
  observer.observe(root, { subtree: true, childList: true, characterData: true, attributeFilter })
  signal.addEventListener('abort', () => observer.disconnect())

  let lastScrollEvent: Event | undefined
  root.addEventListener('scroll', event => void (lastScrollEvent = event), { capture: true, signal })
  let resizedAt = 0
  const onResize = ({ timeStamp }: Event) => void (resizedAt = timeStamp)
  window.visualViewport?.addEventListener('resize', onResize, { signal })

  return function takeSnapshot(control: Element): ControlSnapshot {
    let unchangedSince = 0
    for (let element: Element | null = control; element && element !== root; element = element.parentElement)
      unchangedSince = Math.max(unchangedSince, changesByNode.get(element)?.shownAt ?? 0)
    return {
      control,
      window: control.closest('.window'),
      state: `${control.matches(':disabled')} ${rowOf(control)?.textContent}`,
      keyboardOffset: measureKeyboardOffset(),
      unchangedSince,
      // A control that is pinned to an edge doesn't scroll.
      scrolledAt:
        lastScrollEvent &&
        !control.closest('.foot, .pinned') &&
        (lastScrollEvent.target as Node).contains(control)
          ? lastScrollEvent.timeStamp
          : 0,
      resizedAt
    }
  }
}

type TapSnapshot = ControlSnapshot & { time: number; tops: Map<Element, number> }

/** When the soft keyboard has moved a control since the tap; 0 if it hasn't. */
export const keyboardMoveTimeOf = ({ time, tops }: TapSnapshot, { control, resizedAt }: ControlSnapshot) =>
  resizedAt > time && Math.abs((tops.get(control) ?? NaN) - topOf(control)) > 1 ? resizedAt : 0

/** A control of a hidden frame counts as gone, though it is still in the page. */
const isControlGone = (control: Element) => !control.isConnected || !!control.closest('.covered')

/** Whether a control is new since the tap: it has appeared, changed or moved, or the tapped control has gone. */
export const isNewSince = (tap: TapSnapshot, currentSnapshot: ControlSnapshot) =>
  (tap.control !== currentSnapshot.control || tap.state !== currentSnapshot.state) &&
  (isControlGone(tap.control) ||
    Math.max(
      currentSnapshot.unchangedSince,
      currentSnapshot.scrolledAt,
      keyboardMoveTimeOf(tap, currentSnapshot)
    ) > tap.time)

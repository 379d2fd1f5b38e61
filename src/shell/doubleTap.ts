import { controlOf, isNewTo, movedSince, topsAround, watchScreenChanges, type Snapshot } from './scene'

// Ignores hasty taps that the user can't have meant. A mouse and the Enter key always count. The rules, and why:
//
// 1. A number is typed as a whole or, until the finger pauses, not at all: without its first digit, 12 would be 2.
// 2. A button that decides (`DECIDING`) must have been in sight for a moment, near the last tap for longer. If it is
//    new there, or was tapped last, the finger must have paused as well. A user who taps on and on has read nothing,
//    and the second tap on a star would undo what the first has saved.
// 3. All else counts at once, or after a moment if it is new where the last tap was: a double tap is meant for what
//    was there before.
// 4. A tap is for what was there when the finger came down: a list that reloads meanwhile opens no other patient.

/** Buttons that save, send or remove something, or answer a question. */
const DECIDING = '.button, .red, .remove, .decides, .veil button'
/** Keys that type a number. */
const KEYS = '.keys button'
/** Fields that open the soft keyboard. */
const TEXTS = 'input:not([type=radio], [type=checkbox]), textarea, [contenteditable]'

/** The time, in ms, that a glance takes, and the longest time between the two taps of a double tap. */
const GLANCE = 500
const DOUBLE = 300
/** The greatest distance, in px, of two taps near each other, and of two taps at the same place. */
const NEAR = 100
const SAME_PLACE = 24

interface Tap extends Snapshot {
  x: number
  y: number
  time: number
  /** Positions of the controls around the tapped one, in case a keyboard moves them. */
  tops: Map<Element, number>
  /** Time since a finger or a mouse last came down. */
  pause: number
  /** Whether a keyboard was in use. */
  isTyping: boolean
  /** Ignored, because the user can't have meant it. */
  isHasty?: boolean
}

/** Rules 1 to 3 at the top of this file, for a tap after the `last` one that counted. */
function comesTooSoon(tap: Tap, last: Tap | undefined, lacksDigit: boolean) {
  const { control, time, pause } = tap
  const distance = last ? Math.hypot(tap.x - last.x, tap.y - tap.pushed - last.y + last.pushed) : Infinity
  const isOtherWindow = tap.window !== last?.window
  const isNew = !last || isOtherWindow || isNewTo(last, tap)
  // A control that a keyboard has moved is new only near the last tap, or while a keyboard is in use.
  const moved = last && (distance <= NEAR || tap.isTyping) ? movedSince(last, tap) : 0
  const inSight = time - Math.max(tap.shown, moved)

  if (lacksDigit && control.closest('.keypad')) return true
  if (control.matches(DECIDING)) {
    if (distance > NEAR) return inSight < DOUBLE
    return inSight < GLANCE || ((isNew || control === last?.control) && pause < GLANCE)
  }
  if (!isNew || distance > NEAR) return false
  const sinceLast = time - last!.time
  if (distance >= SAME_PLACE) {
    // One tap in the list of a new window may be a final choice, and the list may load late.
    const isLate = sinceLast - inSight > DOUBLE
    return isOtherWindow && (isLate ? inSight : sinceLast) < DOUBLE
  }
  // A user who goes back through several windows, or types a number, needn't look first.
  if (control.closest('.header-left, .keys')) return pause < DOUBLE
  // What lay below a dialog has been in sight since the tap that closed the dialog.
  return Math.min(inSight, sinceLast) < GLANCE
}

export function watchDoubleTap(root: HTMLElement, signal: AbortSignal) {
  const takeSnapshot = watchScreenChanges(root, signal)
  /** The last tap that counted. */
  let last: Tap | undefined
  /** The latest touch; undefined after use of a mouse. */
  let touch: Tap | undefined
  /** The latest touch, until its click has come. */
  let pending: Tap | undefined
  /** When a finger or a mouse last came down. */
  let lastDown = 0
  /** Whether the number that is being typed has lost a digit. */
  let lacksDigit = false

  const onDown = (event: PointerEvent) => {
    const { pointerType, clientX: x, clientY: y, timeStamp: time, target } = event
    const control = controlOf(target as Element)
    const isKey = control.matches(KEYS)
    // 确定 was touched, which ends the number, though on a busy phone its click has yet to come.
    if (isKey && pending?.control.matches('.keypad .decides') && time - pending.time < GLANCE) return

    const pause = time - lastDown
    lastDown = time
    lacksDigit &&= pause < GLANCE
    // Even a tap that is ignored takes the focus from a field, so its `isTyping` is carried over.
    const isTyping = (touch?.isHasty && touch.isTyping) || !!document.activeElement?.matches(TEXTS)
    pending = touch = undefined
    if (pointerType === 'mouse') return

    const tap: Tap = { ...takeSnapshot(control), tops: topsAround(control), x, y, time, pause, isTyping }
    tap.isHasty = comesTooSoon(tap, last, lacksDigit)
    pending = touch = tap
    if (!isKey) return
    if (tap.isHasty) return void (lacksDigit = true)
    // A key counts as soon as it is touched, because a finger that slips, or one of two at once, causes no click.
    last = tap
    ;(control as HTMLElement).click()
  }

  /** Whether this is the click of a touch that has fallen just beside the keys. */
  const isNearMiss = ({ clientX, clientY, timeStamp }: MouseEvent) =>
    !!pending &&
    !pending.control.matches(KEYS) &&
    timeStamp >= pending.time &&
    Math.hypot(clientX - pending.x, clientY - pending.y) < SAME_PLACE

  const onClick = (event: MouseEvent) => {
    // Clicks by the Enter key or by code always count.
    if (!event.isTrusted || !event.detail) return
    const control = controlOf(event.target as Element)
    // A key has counted when it was touched. On a busy phone its click comes late, even after further touches.
    if (touch && control.matches(KEYS) && !isNearMiss(event)) return event.stopPropagation()
    if (!pending) return

    let tap = pending
    pending = undefined
    const current = takeSnapshot(control)
    // Rule 4: the control must not have changed since the finger came down.
    tap.isHasty ||= isNewTo(tap, current)
    if (control !== tap.control) {
      // Something may have slid in below the finger, or gone from there.
      const hit = document.elementFromPoint(tap.x, tap.y)
      const hasSlid = !hit || controlOf(hit) !== tap.control
      const isStray = hasSlid && control.matches('button, a, label, summary')
      // On an iPhone a tap that just misses a button still clicks it.
      touch = tap = { ...tap, ...current, tops: topsAround(control) }
      tap.isHasty ||= isStray || comesTooSoon(tap, last, lacksDigit)
    }
    if (tap.isHasty) {
      lacksDigit ||= control.matches(KEYS)
      event.stopPropagation()
      event.preventDefault()
    } else last = tap
  }

  // After typing or scrolling, the next tap isn't compared with an earlier one.
  const forget = () => (last = pending = undefined)
  root.addEventListener('pointerdown', onDown, { capture: true, signal })
  root.addEventListener('click', onClick, { capture: true, signal })
  root.addEventListener('pointercancel', forget, { capture: true, signal })
  root.addEventListener('beforeinput', forget, { capture: true, signal })
}

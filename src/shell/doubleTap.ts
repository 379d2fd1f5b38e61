import {
  controlOf,
  isNewSince,
  keyboardMoveTimeOf,
  controlTopsAround,
  watchScreenChanges,
  type ControlSnapshot
} from './controlSnapshots'

// Ignores hasty taps that the user can't have meant. A mouse and the Enter key always count. The rules, and why:
//
// 1. A number is typed as a whole or, until the finger pauses, not at all: without its first digit, 12 would be 2.
// 2. A button that decides (`DECIDING_BUTTON_SELECTOR`) must have been in sight for a moment, near the last tap for longer.
//    If it is new there, or was tapped last, the finger must have paused as well. A user who taps on and on has read
//    nothing, and the second tap on a star would undo what the first has saved.
// 3. All else counts at once, or after a moment if it is new where the last tap was: a double tap is meant for what
//    was there before.
// 4. A tap is for what was there when the finger came down: a list that reloads meanwhile opens no other patient.

/** Buttons that save, send or remove something, or answer a question. */
const DECIDING_BUTTON_SELECTOR = '.button, .red, .remove, .decides, .veil button'
/** Keys that type a number. */
const NUMBER_KEY_SELECTOR = '.keys button'
/** Fields that open the soft keyboard. */
const TEXT_FIELD_SELECTOR = 'input:not([type=radio], [type=checkbox]), textarea, [contenteditable]'

/** The time, in ms, that a glance takes, and the longest time between the two taps of a double tap. */
const GLANCE_TIME = 500
const DOUBLE_TAP_TIME = 300
/** The greatest distance, in px, of two taps near each other, and of two taps at the same place. */
const NEAR_DISTANCE = 100
const SAME_PLACE_DISTANCE = 24

interface TouchTap extends ControlSnapshot {
  x: number
  y: number
  time: number
  /** Positions of the controls around the tapped one, in case a keyboard moves them. */
  tops: Map<Element, number>
  /** Time since a finger or a mouse last came down. */
  timeSincePress: number
  /** Whether a keyboard was in use. */
  isTyping: boolean
  /** Ignored, because the user can't have meant it. */
  isHasty?: boolean
  /** The finger has come down, and the click has yet to come. */
  awaitsClick: boolean
}

/** The distance on the screen, because an iPhone pushes the page up for its keyboard. */
const distanceBetween = (tap: TouchTap, otherTap: TouchTap) =>
  Math.hypot(tap.x - otherTap.x, tap.y - tap.keyboardOffset - otherTap.y + otherTap.keyboardOffset)

/** Rules 1 to 3 at the top of this file, for a tap after `lastTap`, the last one that counted. */
function comesTooSoon(tap: TouchTap, lastTap: TouchTap | undefined, lacksDigit: boolean) {
  const { control, time, timeSincePress } = tap
  if (lacksDigit && control.closest('.keypad')) return true

  const decides = control.matches(DECIDING_BUTTON_SELECTOR)
  const distance = lastTap ? distanceBetween(tap, lastTap) : Infinity
  // A control that a keyboard has moved is new only near the last tap, or while a keyboard is in use.
  const movedAt =
    lastTap && (distance <= NEAR_DISTANCE || tap.isTyping) ? keyboardMoveTimeOf(lastTap, tap) : 0
  const timeInSight = time - Math.max(tap.unchangedSince, movedAt)
  if (!lastTap || distance > NEAR_DISTANCE) return decides && timeInSight < DOUBLE_TAP_TIME

  const isOtherWindow = tap.window !== lastTap.window
  const isNewControl = isOtherWindow || isNewSince(lastTap, tap)
  if (decides) {
    const needsPause = isNewControl || control === lastTap.control
    return timeInSight < GLANCE_TIME || (needsPause && timeSincePress < GLANCE_TIME)
  }
  if (!isNewControl) return false
  const timeSinceLastTap = time - lastTap.time
  if (distance >= SAME_PLACE_DISTANCE) {
    // One tap in the list of a new window may be a final choice, and the list may load late.
    const appearedLate = timeSinceLastTap - timeInSight > DOUBLE_TAP_TIME
    return isOtherWindow && (appearedLate ? timeInSight : timeSinceLastTap) < DOUBLE_TAP_TIME
  }
  // A user who goes back through several windows, or types a number, needn't look first.
  if (control.closest('.header-left, .keys')) return timeSincePress < DOUBLE_TAP_TIME
  // What lay below a dialog has been in sight since the tap that closed the dialog.
  return Math.min(timeInSight, timeSinceLastTap) < GLANCE_TIME
}

/** Whether a click hits another control than its touch because something has slid in below the finger, or gone. */
function isStray(touch: TouchTap, control: Element) {
  const hitElement = document.elementFromPoint(touch.x, touch.y)
  const hasSlid = !hitElement || controlOf(hitElement) !== touch.control
  return hasSlid && control.matches('button, a, label, summary')
}

export function watchDoubleTap(root: HTMLElement, signal: AbortSignal) {
  const takeSnapshot = watchScreenChanges(root, signal)
  /** The last tap that counted. */
  let lastTap: TouchTap | undefined
  /** The latest touch; undefined after use of a mouse. */
  let latestTouch: TouchTap | undefined
  /** When a finger or a mouse last came down. */
  let lastPressTime = 0
  /** Whether the number that is being typed has lost a digit. */
  let lacksDigit = false

  function recordTap(tap: TouchTap) {
    if (!tap.isHasty) lastTap = tap
    else if (tap.control.matches(NUMBER_KEY_SELECTOR)) lacksDigit = true
  }

  const onPointerDown = (event: PointerEvent) => {
    const { pointerType, clientX: x, clientY: y, timeStamp: time, target } = event
    const control = controlOf(target as Element)
    const isNumberKey = control.matches(NUMBER_KEY_SELECTOR)
    // 确定 was touched, which ends the number, though on a busy phone its click has yet to come.
    if (
      isNumberKey &&
      latestTouch?.awaitsClick &&
      latestTouch.control.matches('.keypad .decides') &&
      time - latestTouch.time < GLANCE_TIME
    )
      return

    const timeSincePress = time - lastPressTime
    lastPressTime = time
    lacksDigit &&= timeSincePress < GLANCE_TIME
    // Even a tap that is ignored takes the focus from a field, so its `isTyping` is carried over.
    const isTyping =
      (latestTouch?.isHasty && latestTouch.isTyping) || !!document.activeElement?.matches(TEXT_FIELD_SELECTOR)
    latestTouch = undefined
    if (pointerType === 'mouse') return

    latestTouch = {
      ...takeSnapshot(control),
      tops: controlTopsAround(control),
      x,
      y,
      time,
      timeSincePress,
      isTyping,
      awaitsClick: true
    }
    latestTouch.isHasty = comesTooSoon(latestTouch, lastTap, lacksDigit)
    if (!isNumberKey) return
    // A key counts as soon as it is touched, because a finger that slips, or one of two at once, causes no click.
    recordTap(latestTouch)
    if (!latestTouch.isHasty) (control as HTMLElement).click()
  }

  /** Whether this is the click of a touch that has fallen just beside the keys. */
  const isNearMiss = ({ clientX, clientY, timeStamp }: MouseEvent) =>
    !!latestTouch?.awaitsClick &&
    !latestTouch.control.matches(NUMBER_KEY_SELECTOR) &&
    timeStamp >= latestTouch.time &&
    Math.hypot(clientX - latestTouch.x, clientY - latestTouch.y) < SAME_PLACE_DISTANCE

  /** The tap as its click finds it. */
  function tapAtClick(touch: TouchTap, control: Element) {
    const currentSnapshot = takeSnapshot(control)
    const tap = { ...touch, awaitsClick: false }
    // Rule 4: the control must not have changed since the finger came down.
    tap.isHasty ||= isNewSince(touch, currentSnapshot)
    if (control !== touch.control) {
      // On an iPhone a tap that just misses a button still clicks it.
      Object.assign(tap, currentSnapshot, { tops: controlTopsAround(control) })
      tap.isHasty ||= isStray(touch, control) || comesTooSoon(tap, lastTap, lacksDigit)
    }
    return tap
  }

  const onClick = (event: MouseEvent) => {
    // Clicks by the Enter key or by code always count.
    if (!event.isTrusted || !event.detail) return
    const control = controlOf(event.target as Element)
    // A key has counted when it was touched. On a busy phone its click comes late, even after further touches.
    if (latestTouch && control.matches(NUMBER_KEY_SELECTOR) && !isNearMiss(event))
      return event.stopPropagation()
    if (!latestTouch?.awaitsClick) return

    latestTouch = tapAtClick(latestTouch, control)
    recordTap(latestTouch)
    if (!latestTouch.isHasty) return
    event.stopPropagation()
    event.preventDefault()
  }

  /** After typing or scrolling, the next tap isn't compared with an earlier one. */
  function forgetTaps() {
    lastTap = undefined
    if (latestTouch) latestTouch.awaitsClick = false
  }
  root.addEventListener('pointerdown', onPointerDown, { capture: true, signal })
  root.addEventListener('click', onClick, { capture: true, signal })
  root.addEventListener('pointercancel', forgetTaps, { capture: true, signal })
  root.addEventListener('beforeinput', forgetTaps, { capture: true, signal })
}

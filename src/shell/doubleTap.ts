import { controlOf, isNewTo, movedSince, topsAround, watchScene, type Sight } from './scene'

// Keeps from a hasty finger what it can't have meant. A mouse and the Enter key are free. The rules, and why:
//
// 1. A number is typed as a whole or, until the finger pauses, not at all: without its first digit, 12 would be 2.
// 2. What decides has to be in sight for a moment, near the last tap for longer. If it is new there, or was tapped last,
//    the finger has to pause as well: whoever taps on and on has read nothing, and the second tap on a star would take
//    back what the first has saved.
// 3. All else counts at once, or in a moment if it is new where the last tap was: a double tap is meant for what was there
//    before.
// 4. A tap is for what was there when the finger came down: a list that loads again below it opens no other patient.

/** What saves, sends or removes, and what answers a question. */
const DECIDING = '.button, .red, .remove, .decides, .veil button'
/** What types a number. */
const KEYS = '.keys button'
/** What calls a keyboard. */
const TEXTS = 'input:not([type=radio], [type=checkbox]), textarea, [contenteditable]'

/** As long, in ms, as a glance takes, and as quick as the second tap of a double tap is. */
const GLANCE = 500
const DOUBLE = 300
/** Up to so far apart, in px, two taps are near each other, or at the same place. */
const NEAR = 100
const SAME_PLACE = 24

interface Tap extends Sight {
  x: number
  y: number
  time: number
  /** Where the controls around it stood, in case a keyboard moves them. */
  tops: Map<Element, number>
  /** Since a finger or a mouse last came down. */
  pause: number
  /** Whether a keyboard was in use. */
  isTyping: boolean
  /** Whether it can't have been meant. */
  isHasty?: boolean
}

/** Rules 1 to 3 in their order, for a tap after the `last` one that counted. */
function comesTooSoon(tap: Tap, last: Tap | undefined, lacksDigit: boolean) {
  const { control, time, pause } = tap
  const distance = last ? Math.hypot(tap.x - last.x, tap.y - tap.pushed - last.y + last.pushed) : Infinity
  const isOtherWindow = tap.window !== last?.window
  const isNew = !last || isOtherWindow || isNewTo(last, tap)
  // A keyboard that has gone keeps nobody from an answer elsewhere.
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
    // In the list of a new window, one tap may choose for good, and the list may come late.
    const isLate = sinceLast - inSight > DOUBLE
    return isOtherWindow && (isLate ? inSight : sinceLast) < DOUBLE
  }
  // Whoever goes back through several windows, or types a number, needn't look up.
  if (control.closest('.header-left, .keys')) return pause < DOUBLE
  // What lay below a dialog can be seen since the tap that has closed it.
  return Math.min(inSight, sinceLast) < GLANCE
}

export function watchDoubleTap(root: HTMLElement, signal: AbortSignal) {
  const lookAt = watchScene(root, signal)
  /** The last tap that counted. */
  let last: Tap | undefined
  /** The latest touch, unless a mouse has come since. */
  let touch: Tap | undefined
  /** The same, until it has clicked. */
  let pending: Tap | undefined
  /** When a finger or a mouse last came down. */
  let lastDown = 0
  /** Whether the number that is being typed has lost a digit. */
  let lacksDigit = false

  const onDown = (event: PointerEvent) => {
    const { pointerType, clientX: x, clientY: y, timeStamp: time, target } = event
    const control = controlOf(target as Element)
    const isKey = control.matches(KEYS)
    // 确定 has ended the number, though a busy phone has yet to click it.
    if (isKey && pending?.control.matches('.keypad .decides') && time - pending.time < GLANCE) return

    const pause = time - lastDown
    lastDown = time
    lacksDigit &&= pause < GLANCE
    // Even a tap that doesn't count takes the focus from a field.
    const isTyping = (touch?.isHasty && touch.isTyping) || !!document.activeElement?.matches(TEXTS)
    pending = touch = undefined
    if (pointerType === 'mouse') return

    const tap: Tap = { ...lookAt(control), tops: topsAround(control), x, y, time, pause, isTyping }
    tap.isHasty = comesTooSoon(tap, last, lacksDigit)
    pending = touch = tap
    if (!isKey) return
    if (tap.isHasty) return void (lacksDigit = true)
    // A key counts as soon as it is touched: a finger that slips, or one of two at once, doesn't click.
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
    // Enter clicks too.
    if (!event.isTrusted || !event.detail) return
    const control = controlOf(event.target as Element)
    // Its touch has decided. A busy phone clicks it late: after further touches, their clicks or their end.
    if (touch && control.matches(KEYS) && !isNearMiss(event)) return event.stopPropagation()
    if (!pending) return

    let tap = pending
    pending = undefined
    const now = lookAt(control)
    // Rule 4.
    tap.isHasty ||= isNewTo(tap, now)
    if (control !== tap.control) {
      // Something may have slid in below the finger, or gone from there.
      const hit = document.elementFromPoint(tap.x, tap.y)
      const hasSlid = !hit || controlOf(hit) !== tap.control
      const isStray = hasSlid && control.matches('button, a, label, summary')
      // An iPhone gives a tap to a button that it has just missed.
      touch = tap = { ...tap, ...now, tops: topsAround(control) }
      tap.isHasty ||= isStray || comesTooSoon(tap, last, lacksDigit)
    }
    if (tap.isHasty) {
      lacksDigit ||= control.matches(KEYS)
      event.stopPropagation()
      event.preventDefault()
    } else last = tap
  }

  // Whoever types or scrolls goes on with what is there.
  const forget = () => (last = pending = undefined)
  root.addEventListener('pointerdown', onDown, { capture: true, signal })
  root.addEventListener('click', onClick, { capture: true, signal })
  root.addEventListener('pointercancel', forget, { capture: true, signal })
  root.addEventListener('beforeinput', forget, { capture: true, signal })
}

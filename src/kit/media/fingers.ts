export interface FingerHandlers {
  /** How far the fingers have moved since the first touch. */
  pan?(x: number, y: number): void
  startPinch?(): void
  /** `factor`: the fingers' distance, divided by that at the start. */
  pinch?(factor: number): void
  tap?(): void
  doubleTap?(): void
  hold?(): void
  /** All fingers are lifted. */
  end?(): void
}

interface Point {
  x: number
  y: number
}

const HOLD = 600
const NEXT_TAP = 300
/** A finger that moves further than this, in px, has not tapped. */
const STILL = 10

/** Calls the handlers for fingers on an element, until the signal aborts. */
export function watchFingers(element: HTMLElement, on: FingerHandlers, signal: AbortSignal) {
  const fingers = new Map<number, Point>()
  let travel: Point = { x: 0, y: 0 }
  let gap = 0
  let isTap = false
  let isSecondTap = false
  let holding: ReturnType<typeof setTimeout> | undefined
  let tapping: ReturnType<typeof setTimeout> | undefined

  const centre = () => {
    const points = [...fingers.values()]
    const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length
    return { x: mean(points.map(point => point.x)), y: mean(points.map(point => point.y)) }
  }
  const distance = () => {
    const [one, other] = [...fingers.values()]
    return Math.hypot(one!.x - other!.x, one!.y - other!.y)
  }
  const cancelTap = () => {
    isTap = false
    clearTimeout(holding)
  }

  function down(event: PointerEvent) {
    fingers.set(event.pointerId, event)
    if (fingers.size === 1) {
      travel = { x: 0, y: 0 }
      isTap = true
      isSecondTap = !!tapping
      clearTimeout(tapping)
      tapping = undefined
      holding = setTimeout(() => {
        cancelTap()
        on.hold?.()
      }, HOLD)
    } else cancelTap()
    if (fingers.size === 2) {
      gap = distance()
      on.startPinch?.()
    }
  }

  function move(event: PointerEvent) {
    if (!fingers.has(event.pointerId)) return
    const before = centre()
    fingers.set(event.pointerId, event)
    const now = centre()
    travel = { x: travel.x + now.x - before.x, y: travel.y + now.y - before.y }
    if (Math.hypot(travel.x, travel.y) > STILL) cancelTap()
    if (fingers.size === 2 && gap) on.pinch?.(distance() / gap)
    on.pan?.(travel.x, travel.y)
  }

  function up(event: PointerEvent) {
    if (!fingers.delete(event.pointerId) || fingers.size) return
    on.end?.()
    if (isTap && event.type === 'pointerup') tap()
    cancelTap()
  }

  function tap() {
    if (isSecondTap) on.doubleTap?.()
    else
      tapping = setTimeout(() => {
        tapping = undefined
        on.tap?.()
      }, NEXT_TAP)
  }

  element.addEventListener('pointerdown', down, { signal })
  addEventListener('pointermove', move, { signal })
  addEventListener('pointerup', up, { signal })
  addEventListener('pointercancel', up, { signal })
  signal.addEventListener('abort', () => [holding, tapping].forEach(clearTimeout))
}

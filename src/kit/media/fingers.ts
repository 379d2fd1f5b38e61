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

const HOLD_TIME = 600
const DOUBLE_TAP_TIME = 300
/** A finger that moves further than this, in px, has not tapped. */
const MAX_TAP_MOVEMENT = 10

/** Calls the handlers for fingers on an element, until the signal aborts. */
export function watchFingers(element: HTMLElement, handlers: FingerHandlers, signal: AbortSignal) {
  const fingers = new Map<number, Point>()
  let movement: Point = { x: 0, y: 0 }
  let initialDistance = 0
  let isTap = false
  let isSecondTap = false
  let holdTimer: ReturnType<typeof setTimeout> | undefined
  let tapTimer: ReturnType<typeof setTimeout> | undefined

  const centreOfFingers = () => {
    const points = [...fingers.values()]
    const meanOf = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length
    return { x: meanOf(points.map(point => point.x)), y: meanOf(points.map(point => point.y)) }
  }
  const fingerDistance = () => {
    const [one, other] = [...fingers.values()]
    return Math.hypot(one!.x - other!.x, one!.y - other!.y)
  }
  const cancelTap = () => {
    isTap = false
    clearTimeout(holdTimer)
  }

  function onPointerDown(event: PointerEvent) {
    fingers.set(event.pointerId, event)
    if (fingers.size === 1) {
      movement = { x: 0, y: 0 }
      isTap = true
      isSecondTap = !!tapTimer
      clearTimeout(tapTimer)
      tapTimer = undefined
      holdTimer = setTimeout(() => {
        cancelTap()
        handlers.hold?.()
      }, HOLD_TIME)
    } else cancelTap()
    if (fingers.size === 2) {
      initialDistance = fingerDistance()
      handlers.startPinch?.()
    }
  }

  function onPointerMove(event: PointerEvent) {
    if (!fingers.has(event.pointerId)) return
    const previousCentre = centreOfFingers()
    fingers.set(event.pointerId, event)
    const newCentre = centreOfFingers()
    movement = {
      x: movement.x + newCentre.x - previousCentre.x,
      y: movement.y + newCentre.y - previousCentre.y
    }
    if (Math.hypot(movement.x, movement.y) > MAX_TAP_MOVEMENT) cancelTap()
    if (fingers.size === 2 && initialDistance) handlers.pinch?.(fingerDistance() / initialDistance)
    handlers.pan?.(movement.x, movement.y)
  }

  function onPointerUp(event: PointerEvent) {
    if (!fingers.delete(event.pointerId) || fingers.size) return
    handlers.end?.()
    if (isTap && event.type === 'pointerup') reportTap()
    cancelTap()
  }

  function reportTap() {
    if (isSecondTap) handlers.doubleTap?.()
    else
      tapTimer = setTimeout(() => {
        tapTimer = undefined
        handlers.tap?.()
      }, DOUBLE_TAP_TIME)
  }

  element.addEventListener('pointerdown', onPointerDown, { signal })
  addEventListener('pointermove', onPointerMove, { signal })
  addEventListener('pointerup', onPointerUp, { signal })
  addEventListener('pointercancel', onPointerUp, { signal })
  signal.addEventListener('abort', () => [holdTimer, tapTimer].forEach(clearTimeout))
}

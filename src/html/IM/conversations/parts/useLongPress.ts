import { usePage } from '@/shell/page'

/** Returns the listeners for a row. A finger that rests on it for a second calls `hold`, and then not `tap`. */
export function useLongPress<Row>({ tap, hold }: Record<'tap' | 'hold', (row: Row) => unknown>) {
  const page = usePage()
  let cancelTimer = () => {}
  let startPoint = { x: 0, y: 0 }
  let wasHeld = false

  return (row: Row) => ({
    pointerdown({ x, y }: PointerEvent) {
      cancelTimer()
      startPoint = { x, y }
      wasHeld = false
      cancelTimer = page.setTimeout(1000, () => {
        wasHeld = true
        hold(row)
      })
    },
    // A resting finger still moves a little.
    pointermove: ({ x, y }: PointerEvent) =>
      Math.hypot(x - startPoint.x, y - startPoint.y) > 8 && cancelTimer(),
    pointerup: () => cancelTimer(),
    pointercancel: () => cancelTimer(),
    // Otherwise the lifted finger would tap what has opened under it.
    touchend: (event: Event) => wasHeld && event.preventDefault(),
    contextmenu: (event: Event) => event.preventDefault(),
    // A click by the Enter key has no `detail`, and counts after a hold too.
    click: ({ detail }: MouseEvent) => (wasHeld && detail) || tap(row)
  })
}

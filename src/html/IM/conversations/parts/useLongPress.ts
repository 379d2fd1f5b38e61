import { usePage } from '@/shell/page'

/** Returns the listeners for a row. A finger that rests on it for a second calls `hold`, and then not `tap`. */
export function useLongPress<Row>({ tap, hold }: Record<'tap' | 'hold', (row: Row) => unknown>) {
  const page = usePage()
  let cancel = () => {}
  let start = { x: 0, y: 0 }
  let isHeld = false

  return (row: Row) => ({
    pointerdown({ x, y }: PointerEvent) {
      cancel()
      start = { x, y }
      isHeld = false
      cancel = page.after(1000, () => {
        isHeld = true
        hold(row)
      })
    },
    // A resting finger still moves a little.
    pointermove: ({ x, y }: PointerEvent) => Math.hypot(x - start.x, y - start.y) > 8 && cancel(),
    pointerup: () => cancel(),
    pointercancel: () => cancel(),
    // Otherwise the lifted finger would tap what has opened under it.
    touchend: (event: Event) => isHeld && event.preventDefault(),
    contextmenu: (event: Event) => event.preventDefault(),
    // A click by the Enter key has no `detail`, and counts after a hold too.
    click: ({ detail }: MouseEvent) => (isHeld && detail) || tap(row)
  })
}

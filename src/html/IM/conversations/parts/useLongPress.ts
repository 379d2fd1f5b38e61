import { usePage } from '@/shell/page'

/** Listeners for a row: a finger that rests on it for a second is a `hold`, and then no `tap`. */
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
    // No finger is quite still.
    pointermove: ({ x, y }: PointerEvent) => Math.hypot(x - start.x, y - start.y) > 8 && cancel(),
    pointerup: () => cancel(),
    pointercancel: () => cancel(),
    // Else the lifted finger taps what has come up under it.
    touchend: (event: Event) => isHeld && event.preventDefault(),
    contextmenu: (event: Event) => event.preventDefault(),
    // Enter clicks too, without a finger: its clicks have no detail.
    click: ({ detail }: MouseEvent) => (isHeld && detail) || tap(row)
  })
}

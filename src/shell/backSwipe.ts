import { cover, prepare } from './backKey'
import { hasOver, onTop, stepBack } from './stepBack'
import { topWindow, windows, type Window } from './windows'

const EDGE = 24
const ENOUGH = 80

const isHeld = (window: Window) => !!window.back || !!window.saves || hasOver(window)

/** A swipe from the left edge goes back, and the window follows the finger. */
export function watchBackSwipe(root: HTMLElement) {
  let start: { x: number; y: number; window: Window; onTop: unknown } | undefined
  let moved: HTMLElement | undefined

  const end = (distance: number) => {
    const [view, begun] = [moved, start]
    start = moved = undefined
    if (!view || !begun) return
    view.style.transition = 'transform 0.2s'
    view.style.transform = ''
    setTimeout(() => {
      view.style.transition = ''
      begun.window.settled = true
    }, 200)
    // A question or a window may have come under the finger: nobody has seen it yet.
    if (distance <= ENOUGH || begun.onTop !== onTop()) return
    prepare()
    stepBack()
    cover()
  }

  root.addEventListener(
    'touchstart',
    event => {
      const touch = event.touches[0]
      const isFree = (windows.length > 1 && topWindow().options.swipeBack !== false) || hasOver(topWindow())
      const atEdge = touch.clientX - root.getBoundingClientRect().left < EDGE
      start =
        isFree && atEdge && event.touches.length === 1
          ? { x: touch.clientX, y: touch.clientY, window: topWindow(), onTop: onTop() }
          : undefined
    },
    { passive: true }
  )
  root.addEventListener(
    'touchmove',
    event => {
      if (!start) return
      const touch = event.touches[0]
      const [x, y] = [touch.clientX - start.x, Math.abs(touch.clientY - start.y)]
      if (!moved && y > x) return void (start = undefined)
      if (!moved && x > 8)
        moved = root.querySelector<HTMLElement>(`[data-id="${start.window.id}"]`) ?? undefined
      if (!moved) return
      event.preventDefault()
      // A window that asks before it goes stays where it is.
      if (isHeld(start.window)) return
      moved.style.transform = `translateX(${Math.max(0, x)}px)`
      // What lies below comes into sight.
      start.window.settled = false
    },
    { passive: false }
  )
  const finish = (event: TouchEvent) => end(start ? event.changedTouches[0].clientX - start.x : 0)
  root.addEventListener('touchend', finish)
  root.addEventListener('touchcancel', () => end(0))
}

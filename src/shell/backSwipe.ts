import { afterTap, beforeTap } from './backKey'
import { hasOverlay, stepBack, topLayer } from './stepBack'
import { topWindow, windows, type Window } from './windows'

const EDGE = 24
const MIN_DISTANCE = 80

const mayAsk = (window: Window) => !!window.back || !!window.saves || hasOverlay(window)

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
    // A question or a window that has opened during the swipe must not be closed unseen.
    if (distance <= MIN_DISTANCE || begun.onTop !== topLayer()) return
    beforeTap()
    stepBack()
    afterTap()
  }

  root.addEventListener(
    'touchstart',
    event => {
      const touch = event.touches[0]
      const isFree =
        (windows.length > 1 && topWindow().options.swipeBack !== false) || hasOverlay(topWindow())
      const atEdge = touch.clientX - root.getBoundingClientRect().left < EDGE
      start =
        isFree && atEdge && event.touches.length === 1
          ? { x: touch.clientX, y: touch.clientY, window: topWindow(), onTop: topLayer() }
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
      // A window that may ask before it closes doesn't move.
      if (mayAsk(start.window)) return
      moved.style.transform = `translateX(${Math.max(0, x)}px)`
      // Makes the window below visible.
      start.window.settled = false
    },
    { passive: false }
  )
  const finish = (event: TouchEvent) => end(start ? event.changedTouches[0].clientX - start.x : 0)
  root.addEventListener('touchend', finish)
  root.addEventListener('touchcancel', () => end(0))
}

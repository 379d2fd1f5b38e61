import { addEntriesAfterTap, addEntriesBeforeTap } from './backKey'
import { hasOverlay, stepBack, topLayer } from './stepBack'
import { topWindow, windows, type AppWindow } from './windows'

const EDGE_WIDTH = 24
const MIN_DISTANCE = 80

const mayAskBeforeClosing = (window: AppWindow) =>
  !!window.onBack || !!window.pendingSaveCount || hasOverlay(window)

/** A swipe from the left edge goes back, and the window follows the finger. */
export function watchBackSwipe(root: HTMLElement) {
  let swipeStart: { x: number; y: number; window: AppWindow; topLayer: unknown } | undefined
  let swipedView: HTMLElement | undefined

  const endSwipe = (distance: number) => {
    const [view, endedSwipe] = [swipedView, swipeStart]
    swipeStart = swipedView = undefined
    if (!view || !endedSwipe) return
    view.style.transition = 'transform 0.2s'
    view.style.transform = ''
    setTimeout(() => {
      view.style.transition = ''
      endedSwipe.window.isFullyOpen = true
    }, 200)
    // A question or a window that has opened during the swipe must not be closed unseen.
    if (distance <= MIN_DISTANCE || endedSwipe.topLayer !== topLayer()) return
    addEntriesBeforeTap()
    stepBack()
    addEntriesAfterTap()
  }

  root.addEventListener(
    'touchstart',
    event => {
      const touch = event.touches[0]
      const canGoBack =
        (windows.length > 1 && topWindow().options.swipeBack !== false) || hasOverlay(topWindow())
      const isAtEdge = touch.clientX - root.getBoundingClientRect().left < EDGE_WIDTH
      swipeStart =
        canGoBack && isAtEdge && event.touches.length === 1
          ? { x: touch.clientX, y: touch.clientY, window: topWindow(), topLayer: topLayer() }
          : undefined
    },
    { passive: true }
  )
  root.addEventListener(
    'touchmove',
    event => {
      if (!swipeStart) return
      const touch = event.touches[0]
      const [distanceX, distanceY] = [touch.clientX - swipeStart.x, Math.abs(touch.clientY - swipeStart.y)]
      if (!swipedView && distanceY > distanceX) return void (swipeStart = undefined)
      if (!swipedView && distanceX > 8)
        swipedView = root.querySelector<HTMLElement>(`[data-id="${swipeStart.window.id}"]`) ?? undefined
      if (!swipedView) return
      event.preventDefault()
      // A window that may ask before it closes doesn't move.
      if (mayAskBeforeClosing(swipeStart.window)) return
      swipedView.style.transform = `translateX(${Math.max(0, distanceX)}px)`
      // Makes the window below visible.
      swipeStart.window.isFullyOpen = false
    },
    { passive: false }
  )
  const onTouchEnd = (event: TouchEvent) =>
    endSwipe(swipeStart ? event.changedTouches[0].clientX - swipeStart.x : 0)
  root.addEventListener('touchend', onTouchEnd)
  root.addEventListener('touchcancel', () => endSwipe(0))
}

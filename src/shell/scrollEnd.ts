import type { PageContext } from './page'

/** Runs `scrollEndHandlers` each time the user reaches the end of a page; on a short page, for each drag upwards. */
export function watchScrollEnd(page: PageContext) {
  const { element } = page
  const distanceToEnd = (top = element.scrollTop) => element.scrollHeight - top - element.clientHeight
  let lastTop = -Infinity
  let touchY: number | undefined

  const onScroll = () => {
    // Both distances use the current height, as the page may have grown since the last scroll.
    const [previousDistance, currentDistance] = [distanceToEnd(lastTop), distanceToEnd()]
    lastTop = element.scrollTop
    for (const { threshold, handler } of page.scrollEndHandlers)
      if (currentDistance <= threshold + 1 && previousDistance > threshold + 1) handler()
  }
  /** `distance`: upwards, in px. */
  function onDrag(distance: number) {
    const isShortPage = element.scrollHeight <= element.clientHeight + 1
    if (isShortPage && distance > 30) for (const { handler } of page.scrollEndHandlers) handler()
  }

  element.addEventListener('scroll', onScroll, { passive: true })
  element.addEventListener('touchstart', event => (touchY = event.touches[0]?.clientY), { passive: true })
  element.addEventListener(
    'touchend',
    event => onDrag((touchY ?? 0) - (event.changedTouches[0]?.clientY ?? 0)),
    { passive: true }
  )
  element.addEventListener('wheel', event => onDrag(event.deltaY), { passive: true })
}

import type { PageContext } from './page'

/** Runs `page.scrollEnds` each time the user reaches the end of a page; on a short page, for each drag upwards. */
export function watchScrollEnd(page: PageContext) {
  const { element } = page
  const distanceToEnd = (top = element.scrollTop) => element.scrollHeight - top - element.clientHeight
  let lastTop = -Infinity
  let touchY: number | undefined

  const check = () => {
    // Both distances use the current height, as the page may have grown since the last scroll.
    const [before, now] = [distanceToEnd(lastTop), distanceToEnd()]
    lastTop = element.scrollTop
    for (const { threshold, handler } of page.scrollEnds)
      if (now <= threshold + 1 && before > threshold + 1) handler()
  }
  /** `distance`: upwards, in px. */
  function drag(distance: number) {
    const isShort = element.scrollHeight <= element.clientHeight + 1
    if (isShort && distance > 30) for (const { handler } of page.scrollEnds) handler()
  }

  element.addEventListener('scroll', check, { passive: true })
  element.addEventListener('touchstart', event => (touchY = event.touches[0]?.clientY), { passive: true })
  element.addEventListener(
    'touchend',
    event => drag((touchY ?? 0) - (event.changedTouches[0]?.clientY ?? 0)),
    { passive: true }
  )
  element.addEventListener('wheel', event => drag(event.deltaY), { passive: true })
}

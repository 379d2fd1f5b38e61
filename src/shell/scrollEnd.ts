import type { PageContext } from './page'

/** Reports each arrival at the end of a page; at the end of a short page a drag upwards counts as one. */
export function watchScrollEnd(page: PageContext) {
  const { element } = page
  const left = (top = element.scrollTop) => element.scrollHeight - top - element.clientHeight
  let before = -Infinity
  let touchY: number | undefined

  const check = () => {
    // The page may have grown since: what was near its end then isn't now.
    const [was, rest] = [left(before), left()]
    before = element.scrollTop
    for (const { threshold, handler } of page.scrollEnds)
      if (rest <= threshold + 1 && was > threshold + 1) handler()
  }
  /** By so much upwards, in px. */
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

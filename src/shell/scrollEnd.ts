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
  const dragAtEnd = () => left() <= 1 && page.scrollEnds.forEach(end => end.handler())

  element.addEventListener('scroll', check, { passive: true })
  element.addEventListener('touchstart', event => (touchY = event.touches[0]?.clientY), { passive: true })
  element.addEventListener(
    'touchend',
    event => {
      const isShort = element.scrollHeight <= element.clientHeight + 1
      const drag = (touchY ?? 0) - (event.changedTouches[0]?.clientY ?? 0)
      if (isShort && drag > 30) dragAtEnd()
    },
    { passive: true }
  )
  element.addEventListener(
    'wheel',
    event => element.scrollHeight <= element.clientHeight + 1 && event.deltaY > 30 && dragAtEnd(),
    { passive: true }
  )
}

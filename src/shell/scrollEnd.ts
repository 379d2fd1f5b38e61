import type { PageContext } from './page'

/** Reports each arrival at the end of a page; at the end of a short page a drag upwards counts as one. */
export function watchScrollEnd(page: PageContext) {
  const { element } = page
  const left = () => element.scrollHeight - element.scrollTop - element.clientHeight
  let arrived = new Set<object>()
  let touchY: number | undefined

  const check = () => {
    const rest = left()
    const now = page.scrollEnds.filter(end => rest <= end.threshold + 1)
    const fresh = now.filter(end => !arrived.has(end))
    arrived = new Set(now)
    for (const end of fresh) end.handler()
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

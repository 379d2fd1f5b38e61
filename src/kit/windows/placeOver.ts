import type { Rect } from '@/shell/frames'
import type { Page } from '@/shell/page'

/** Where a frame has to lie to cover a page, or only the part below one of its elements. */
export function placeOver(page: Page, below?: Element): Rect {
  const room = page.element.closest('.window')!.querySelector('.box')!.clientHeight
  const { top, bottom } = page.rectOf(page.element)
  return { y: below ? page.rectOf(below).bottom : top, bottom: room - bottom }
}

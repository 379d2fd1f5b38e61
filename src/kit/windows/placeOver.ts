import type { Rect } from '@/shell/frames'
import type { Page } from '@/shell/page'

/** The place for a frame that covers a page, or what the page has below one of its elements. */
export function placeOver(page: Page, below?: Element): Rect {
  const room = page.element.closest('.window')!.querySelector('.box')!.clientHeight
  const { top, bottom } = page.placeOf(page.element)
  return { y: below ? page.placeOf(below).bottom : top, bottom: room - bottom }
}

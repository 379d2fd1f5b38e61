import type { Rect } from '@/shell/frames'
import type { Page } from '@/shell/page'

/** Where a frame has to lie to cover a page, or only the part below one of its elements. */
export function coveringRect(page: Page, elementAbove?: Element): Rect {
  const windowHeight = page.element.closest('.window')!.querySelector('.box')!.clientHeight
  const { top, bottom } = page.rectOf(page.element)
  return { y: elementAbove ? page.rectOf(elementAbove).bottom : top, bottom: windowHeight - bottom }
}

import type { Page } from '@/shell/page'
import { screen } from '@/shell/windows'

/** Opens the message centre, a menu below the button that was tapped. */
export function openMessages(page: Page, { currentTarget }: Event, distance = { left: 8, down: 6 }): void {
  const { left, width, bottom } = page.rectOf(currentTarget as HTMLElement)
  page.openFrame({
    page: 'html/Message/Message_win',
    pageParam: { x: screen.width - left - width / 2 - distance.left, y: bottom + distance.down }
  })
}

import type { EventName, Events } from '@/shell/events'
import type { Page } from '@/shell/page'
import { closeAbove } from '@/shell/windows'

/** Sends what was chosen and closes all windows above `window`. If `window` is gone, closes only the page's own. */
export function answerAndReturn<Event extends EventName>(
  page: Page,
  event: Event,
  payload: Events[Event],
  window: string
): void {
  page.send(event, payload)
  if (!closeAbove(window)) page.closeWindow()
}

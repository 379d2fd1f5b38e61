import type { Payload } from '@/shell/events'
import type { Page } from '@/shell/page'
import { closeAbove } from '@/shell/windows'

/** Tells the opener what was chosen and goes back to the window it began in; is that closed, only one step. */
export function answerAndReturn<Event extends string>(
  page: Page,
  event: Event,
  payload: Payload<Event>,
  window: string
): void {
  page.send(event, payload)
  if (!closeAbove(window)) page.closeWindow()
}

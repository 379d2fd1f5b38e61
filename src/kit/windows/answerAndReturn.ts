import type { EventName, EventPayloads } from '@/shell/events'
import type { Page } from '@/shell/page'
import { closeWindowsAbove } from '@/shell/windows'

/** Sends what was chosen and closes all windows above `windowName`, or only the page's own if that one is gone. */
export function answerAndReturn<Name extends EventName>(
  page: Page,
  eventName: Name,
  payload: EventPayloads[Name],
  windowName: string
): void {
  page.send(eventName, payload)
  if (!closeWindowsAbove(windowName)) page.closeWindow()
}

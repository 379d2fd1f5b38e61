/** Height in which it can be seen, also below a header of the page. */
const ROOM = 120

/** How far below the top of the page the last `unsent` lines begin; without any, where the conversation ends. */
export function endOfArrived(page: HTMLElement, unsent: number): number {
  const lines = page.querySelectorAll('.message-line')
  const first = lines[lines.length - unsent]
  if (!first) return page.scrollHeight - page.scrollTop
  return first.getBoundingClientRect().top - page.getBoundingClientRect().top
}

/**
 * Scrolls a conversation to its end. What has arrived last stays in sight, however much below it has not been sent:
 * the last `unsent` lines.
 */
export function showLatest(page: HTMLElement, unsent: number): void {
  page.scrollTop = page.scrollHeight
  if (unsent) page.scrollTop += Math.min(0, endOfArrived(page, unsent) - ROOM)
}

/** Height in which it can be seen, also below a header of the page. */
const ROOM = 120

/**
 * Scrolls a conversation to its end. What has arrived last stays in sight, however much below it has not been sent:
 * the last `unsent` lines.
 */
export function showLatest(page: HTMLElement, unsent: number): void {
  const topOf = (element: Element) => element.getBoundingClientRect().top
  page.scrollTop = page.scrollHeight
  const lines = page.querySelectorAll('.message-line')
  const first = lines[lines.length - unsent]
  if (first) page.scrollTop += Math.min(0, topOf(first) - topOf(page) - ROOM)
}

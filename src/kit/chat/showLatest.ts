/** Height in px kept free above unsent messages, enough to see the last arrived one even below a header. */
const ROOM = 120

/** Distance in px from the top of the page to the first of the `unsent` lines, or to the end if there are none. */
export function endOfArrived(page: HTMLElement, unsent: number): number {
  const lines = page.querySelectorAll('.message-line')
  const first = lines[lines.length - unsent]
  if (!first) return page.scrollHeight - page.scrollTop
  return first.getBoundingClientRect().top - page.getBoundingClientRect().top
}

/** Scrolls a conversation to its end, but keeps the last arrived message in sight above the `unsent` lines. */
export function showLatest(page: HTMLElement, unsent: number): void {
  page.scrollTop = page.scrollHeight
  if (unsent) page.scrollTop += Math.min(0, endOfArrived(page, unsent) - ROOM)
}

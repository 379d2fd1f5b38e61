/** Height in px kept free above unsent messages, enough to see the last arrived one even below a header. */
const ROOM_ABOVE_UNSENT = 120

/** Distance in px from the top of the view to the first of the unsent lines, or to the end if there are none. */
export function arrivedMessagesBottom(pageElement: HTMLElement, unsentCount: number): number {
  const lines = pageElement.querySelectorAll('.message-line')
  const firstUnsentLine = lines[lines.length - unsentCount]
  if (!firstUnsentLine) return pageElement.scrollHeight - pageElement.scrollTop
  return firstUnsentLine.getBoundingClientRect().top - pageElement.getBoundingClientRect().top
}

/** Scrolls a conversation to its end, but keeps the last arrived message in sight above the unsent lines. */
export function scrollToLatestMessage(pageElement: HTMLElement, skippedUnsentCount: number): void {
  pageElement.scrollTop = pageElement.scrollHeight
  if (skippedUnsentCount)
    pageElement.scrollTop += Math.min(
      0,
      arrivedMessagesBottom(pageElement, skippedUnsentCount) - ROOM_ABOVE_UNSENT
    )
}

import { onMounted, onUnmounted, watch, type Ref } from 'vue'
import { scrollToLatestMessage } from '@/kit/chat/showLatest'
import { usePage } from '@/shell/page'
import { isInOutbox, type ChatLine } from './lines'

/**
 * Keeps the newest message in sight, unless the user reads earlier ones, and the lowest visible message above the
 * keyboard.
 */
export function useChatScroll(lines: Readonly<Ref<ChatLine[]>>) {
  const page = usePage()
  /** The user has moved the chat by hand since the last message came. */
  let isDragged = false
  /** The user reads earlier messages. A picture that loads then must not scroll the chat to its end. */
  let isScrolledUp = false
  let chatHeight = 0
  /** How much of the chat lies below what is in sight, in px. */
  let heightBelow = 0

  function trackScroll() {
    const { scrollHeight, scrollTop, clientHeight } = page.element
    // The keyboard has just changed the height. That the chat has moved with it doesn't count.
    if (clientHeight !== chatHeight) return
    heightBelow = scrollHeight - scrollTop - clientHeight
    isScrolledUp = isDragged && heightBelow > 60
  }
  /** Keeps the lowest visible message above the keyboard, because the doctor may be answering it. */
  const resizeObserver = new ResizeObserver(() => {
    chatHeight = page.element.clientHeight
    page.element.scrollTop = page.element.scrollHeight - chatHeight - heightBelow
  })
  onMounted(() => {
    page.element.addEventListener('scroll', trackScroll, { passive: true })
    resizeObserver.observe(page.element)
  })
  onUnmounted(() => resizeObserver.disconnect())

  function scrollToLatest() {
    if (isScrolledUp) return
    const isSending = lines.value.at(-1)?.state === 'sending'
    scrollToLatestMessage(page.element, isSending ? 0 : lines.value.filter(isInOutbox).length)
  }
  function showNewLines(newLines: ChatLine[], oldLines: ChatLine[]) {
    // Without a new line, the hospital's copy has only replaced a message that was written here.
    if (newLines.length > oldLines.length) isDragged = isScrolledUp = false
    scrollToLatest()
  }
  watch(lines, showNewLines, { flush: 'post' })

  return { scrollToLatest, markDragged: () => void (isDragged = true) }
}

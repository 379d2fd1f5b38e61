import { chat } from '@/shell/chat'
import type { ChatTarget } from '@/shell/chatTypes'
import { usePage } from '@/shell/page'

/**
 * Marks a conversation as read once the user sees its newest message. Call the returned function when messages have
 * come; scrolling and coming back to the page are noticed here.
 */
export function useReadMark(chatTarget: ChatTarget, isNewestInSight: () => boolean) {
  const page = usePage()
  let hasUnseenMessages = false
  function markReadIfSeen() {
    hasUnseenMessages = !page.visible || document.hidden || !isNewestInSight()
    if (!hasUnseenMessages) void chat.clearMessagesUnreadStatus(chatTarget)
  }
  page.onScrollEnd(() => hasUnseenMessages && markReadIfSeen(), 60)
  page.onShown(markReadIfSeen)
  // Messages that came while the app was in the background are seen only now.
  page.on('resume', markReadIfSeen)
  return markReadIfSeen
}

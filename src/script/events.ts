import type { ChatMessage } from '@/shell/chatTypes'
import type { MessageInput } from './im/core'

declare module '@/shell/events' {
  interface EventPayloads {
    /** Somebody has signed in, maybe another user than before. */
    Relogin: undefined
    logout: undefined
    /** No page listens. */
    PatternLock: { lock: boolean }
    /** It is unknown whether a save has succeeded. Sent in the name of the window that saved. */
    unclearSave: undefined
    /** The hospital has refused a save, maybe because a colleague has already decided. */
    refusedSave: undefined

    chatConnected: undefined
    /** A message has come, for any conversation. */
    addLiaoTianLBEvent: { message: ChatMessage }
    sendMessage: MessageInput & { targetId: string; extra: string }
    /** Items to sign have changed. */
    refreshYiDongQMList: Record<string, never>
  }
}

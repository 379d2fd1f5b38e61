export type ConnectionStatus =
  | 'CONNECTED'
  | 'CONNECTING'
  | 'DISCONNECTED'
  | 'KICKED'
  | 'NETWORK_UNAVAILABLE'
  | 'SERVER_INVALID'
  | 'TOKEN_INCORRECT'

/** CLINIC: a chat with a patient about an appointment. The hospital stores its messages, not the chat service. */
export type ConversationType = 'PRIVATE' | 'GROUP' | 'DISCUSSION' | 'CLINIC'

/** One conversation: with a person ("0020_1003") or in a discussion. */
export interface ChatTarget {
  conversationType: ConversationType
  targetId: string
}

/** The fields of all kinds of messages. Each kind uses only a few. */
export interface MessageContent {
  /** JSON text that the sending app adds. */
  extra?: string
  text?: string
  /** Pictures and voices: a local path on the phone that made them, else an address. */
  imageUrl?: string
  voicePath?: string
  /** Whole seconds. */
  duration?: number
  title?: string
  description?: string
  /** Of a notice: 1 members added, 2 member left, 3 renamed, 4 member removed. */
  type?: number
  /** Of a notice: the members concerned, divided by commas, or the new name. */
  extension?: string
  operator?: string
}

export interface ChatMessage extends ChatTarget {
  /** Rises with time; 0 until the service has the message. */
  messageId: number
  /** The message's id on every phone, given when it is written. */
  messageUId: string
  /** "RC:TxtMsg", "RC:ImgMsg", "RC:VcMsg", "RC:ImgTextMsg" or "RC:DizNtf". */
  objectName: string
  content: MessageContent
  messageDirection: 'SEND' | 'RECEIVE'
  senderUserId: string
  sentTime: number
  /** Absent once the service has the message. */
  sentStatus?: 'SENDING' | 'FAILED'
  /** Id of the message that was being sent when this one was written, which may refer to it and fails with it. */
  after?: string
  /** The receiver's name. Like `isTold`, only known on the phone that sends the message. */
  receiver?: string
  /** The sender was told, at a start of the app, that the last attempt may have failed. */
  isTold?: boolean
}

/** A message whose picture or voice was lost. Conversations remove it. */
export type LostMessage = Omit<ChatMessage, 'content'> & { content?: undefined }

export interface Conversation
  extends ChatTarget, Pick<ChatMessage, 'objectName' | 'senderUserId' | 'sentTime'> {
  conversationTitle: string
  latestMessage: MessageContent
  unreadMessageCount: number
  isTop: boolean
}

export interface Discussion {
  name: string
  memberIdList: string[]
}

/** A result, or the code of what went wrong. */
export type ChatAnswer<T = void> = { result: T; code?: undefined } | { result?: undefined; code: number }

export type ConnectionStatus =
  | 'CONNECTED'
  | 'CONNECTING'
  | 'DISCONNECTED'
  | 'KICKED'
  | 'NETWORK_UNAVAILABLE'
  | 'SERVER_INVALID'
  | 'TOKEN_INCORRECT'

/** CLINIC: with a patient, about an appointment; the hospital keeps it, not the chat service. */
export type ConversationType = 'PRIVATE' | 'GROUP' | 'DISCUSSION' | 'CLINIC'

/** One conversation: with a person ("0020_1003") or in a discussion. */
export interface Target {
  conversationType: ConversationType
  targetId: string
}

/** The fields of all kinds of messages; each kind has its own few. */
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
  /** Of a notice: 1 members added, 2 one left, 3 renamed, 4 one removed. */
  type?: number
  /** The members concerned, divided by commas, or the new name. */
  extension?: string
  operator?: string
}

export interface ChatMessage extends Target {
  /** Rises with time; 0 until the service has the message. */
  messageId: number
  /** The same on every phone, from the moment it is written. */
  messageUId: string
  /** "RC:TxtMsg", "RC:ImgMsg", "RC:VcMsg", "RC:ImgTextMsg" or "RC:DizNtf". */
  objectName: string
  content: MessageContent
  messageDirection: 'SEND' | 'RECEIVE'
  senderUserId: string
  sentTime: number
  /** Absent once the service has it. */
  sentStatus?: 'SENDING' | 'FAILED'
  /** What was on its way when it was written: it may speak of that, and never arrives without it. */
  after?: string
  /** Whom it is for, in words; like `isTold` only on the phone that sends it. */
  receiver?: string
  /** Since it was last sent, its sender has heard at a start of the app that it may not have gone out. */
  isTold?: boolean
}

/** A conversation with its latest message. */
export interface Conversation extends Target, Pick<ChatMessage, 'objectName' | 'senderUserId' | 'sentTime'> {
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

import type { CodeAnswer } from '@/script/rows/session'

export interface SentCode {
  phone: string
  answer: CodeAnswer
  /** Position of the chosen campus in `answer.Hospitals`, or -1. */
  chosen: number
}

declare module '@/shell/storage' {
  interface Stored {
    /** The last request for an SMS code, until the user has signed in. */
    sentCode: SentCode
  }
}

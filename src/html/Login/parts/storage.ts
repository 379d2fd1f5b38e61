import type { SmsCodeAnswer } from '@/script/rows/session'

export interface SmsCodeRequest {
  phone: string
  answer: SmsCodeAnswer
  /** Position of the chosen campus in `answer.Hospitals`, or -1. */
  chosen: number
}

declare module '@/shell/storage' {
  interface StoredValues {
    /** The last request for an SMS code, until the user has signed in. */
    sentCode: SmsCodeRequest
  }
}

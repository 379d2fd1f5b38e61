import type { ConsultationFields } from '../../../src/script/rows/chat'
import { minuteText } from '../../dates'
import type { Staff } from '../staff'

/** What the asking doctor wrote about the patient. */
export type Application = Omit<
  ConsultationFields,
  'ChuangJianRID' | 'ChuangJianRen' | 'ChuangJianSJ' | 'JieShouRen'
>

interface BaseRequest {
  id: string
  creator: Staff
  time: Date
  application: Application
}

export interface Consultation extends BaseRequest {
  /** Id in the chat, '' for a consultation from the desktop system. */
  discussion: string
  /** 0 ongoing, 1 finished, 2 cancelled. */
  state: number
  /** All who take part, the creator first, with what they have written. */
  opinions: Map<Staff, { text: string; time: Date } | undefined>
}

/** A request without a discussion, which one of the invited accepts. */
export interface PlainRequest extends BaseRequest {
  invited: Staff[]
  receiver?: Staff
}

export const requestFields = ({ creator, time, application }: BaseRequest): ConsultationFields => ({
  ...application,
  ChuangJianRID: creator.userId,
  ChuangJianRen: creator.name,
  ChuangJianSJ: minuteText(time)
})

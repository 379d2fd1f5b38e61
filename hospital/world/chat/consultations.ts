import type { ConsultationFields } from '../../../src/script/rows/chat'
import { minuteText } from '../../dates'
import type { Staff } from '../staff'

/** What the asking doctor wrote about the patient. */
export type ConsultationApplication = Omit<
  ConsultationFields,
  'ChuangJianRID' | 'ChuangJianRen' | 'ChuangJianSJ' | 'JieShouRen'
>

interface ConsultationBase {
  id: string
  creator: Staff
  time: Date
  application: ConsultationApplication
}

export interface Consultation extends ConsultationBase {
  /** Id in the chat, '' for a consultation from the desktop system. */
  discussionId: string
  /** 0 ongoing, 1 finished, 2 cancelled. */
  stateCode: number
  /** All who take part, the creator first, with what they have written. */
  opinions: Map<Staff, { text: string; time: Date } | undefined>
}

/** A request without a discussion, which one of the invited accepts. */
export interface ConsultationInvitation extends ConsultationBase {
  invitedDoctors: Staff[]
  acceptedBy?: Staff
}

export const consultationFieldsOf = ({
  creator,
  time,
  application
}: ConsultationBase): ConsultationFields => ({
  ...application,
  ChuangJianRID: creator.userId,
  ChuangJianRen: creator.name,
  ChuangJianSJ: minuteText(time)
})

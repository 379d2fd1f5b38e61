import type { ChatMessageExtra } from '../../../src/script/rows/chat'
import { dayText } from '../../dates'
import { refuse, type Context } from '../../service'
import type { Patient } from '../patient'
import { chatStateOf } from './chatState'

/** Refuses a user who knows a patient only from shared cases, once all of these have expired. */
export function refuseExpiredShares(patient: Patient, { institution, user, now }: Context): void {
  if (user.visibleDepartments.includes(patient.department)) return
  const { chat, consultations, invitations } = chatStateOf(institution)
  const userConsultations = [
    ...consultations.filter(({ opinions }) => opinions.has(user)),
    ...invitations.filter(({ invitedDoctors }) => invitedDoctors.includes(user))
  ]
  if (userConsultations.some(({ application }) => application.BingRenZYID === patient.id)) return
  const sharedCases = chat
    .threadsOf(user.id)
    .flatMap(({ messages }) => messages)
    .filter(
      ({ objectName, messageDirection }) => objectName === 'RC:ImgTextMsg' && messageDirection === 'RECEIVE'
    )
    .map(({ content }) => parseExtra(content.extra))
    .filter(({ bingRenID }) => bingRenID === patient.id)
  if (sharedCases.length && sharedCases.every(({ youXiaoRQ }) => String(youXiaoRQ) < dayText(now)))
    refuse('该病人的病历分享已过期!')
}

function parseExtra(extra = ''): ChatMessageExtra {
  try {
    return JSON.parse(extra) ?? {}
  } catch {
    return {}
  }
}

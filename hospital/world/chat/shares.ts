import type { ChatMessageExtra } from '../../../src/script/rows/chat'
import { dayText } from '../../dates'
import { refuse, type Context } from '../../service'
import type { Inpatient } from '../inpatient'
import { talkOf } from './talk'

/** Refuses a user who knows a patient only from shared cases, once all of these have expired. */
export function checkShare(patient: Inpatient, { institution, user, now }: Context): void {
  if (user.wards.includes(patient.department)) return
  const { chat, consultations, requests } = talkOf(institution)
  const requested = [
    ...consultations.filter(({ opinions }) => opinions.has(user)),
    ...requests.filter(({ invited }) => invited.includes(user))
  ]
  if (requested.some(({ application }) => application.BingRenZYID === patient.id)) return
  const cards = chat
    .threadsOf(user.id)
    .flatMap(({ messages }) => messages)
    .filter(
      ({ objectName, messageDirection }) => objectName === 'RC:ImgTextMsg' && messageDirection === 'RECEIVE'
    )
    .map(({ content }) => read(content.extra))
    .filter(({ bingRenID }) => bingRenID === patient.id)
  if (cards.length && cards.every(({ youXiaoRQ }) => String(youXiaoRQ) < dayText(now)))
    refuse('该病人的病历分享已过期!')
}

function read(extra = ''): ChatMessageExtra {
  try {
    return JSON.parse(extra) ?? {}
  } catch {
    return {}
  }
}

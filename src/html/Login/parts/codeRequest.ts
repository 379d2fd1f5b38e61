import { equals, type ServiceValue } from '@/script/serviceValue'
import type { SmsCodeAnswer } from '@/script/rows/session'
import type { SmsCodeRequest } from './storage'

export const withCampus = (
  { answer, ...otherFields }: SmsCodeRequest,
  campusIndex: number
): SmsCodeRequest => ({
  ...otherFields,
  answer: { ...answer, HospitalID: answer.Hospitals![campusIndex].YiYuanID },
  chosen: campusIndex
})

/**
 * The previous campus stays chosen if the answer offers it. Otherwise one is chosen in advance, so that the page shows
 * where the sign-in leads.
 */
export function toCodeRequest(phone: string, answer: SmsCodeAnswer, previousCampusId: ServiceValue) {
  const Hospitals = (answer.Hospitals || []).filter(hospital => hospital?.YiYuanID)
  const indexOfCampus = (id: ServiceValue) => Hospitals.findIndex(({ YiYuanID }) => equals(YiYuanID, id))
  const previousIndex = indexOfCampus(previousCampusId)
  const keepsCampus = previousIndex >= 0
  const campusIndex = keepsCampus ? previousIndex : indexOfCampus(answer.HospitalID || Hospitals[0]?.YiYuanID)
  const request: SmsCodeRequest = { phone, answer: { ...answer, Hospitals }, chosen: -1 }
  return { request: campusIndex < 0 ? request : withCampus(request, campusIndex), keepsCampus }
}

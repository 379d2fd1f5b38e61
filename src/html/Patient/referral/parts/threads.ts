import { equals } from '@/script/serviceValue'
import type { HelpThreadMessage, HelpThreadParticipants, HelpThreadSummary } from '@/script/rows/referral'
import { session } from '@/script/session'

/** Whether the user has asked for advice or has been asked. */
export type ThreadRole = 'asking' | 'consulted'

/** The parameters for the threads in which the user is on that side. */
export const ownThreadParams = (userRole: ThreadRole) =>
  userRole === 'asking'
    ? { DangQianYe: 1, XiaJiYSID: session('ZhiGongID'), XiaJiYYID: session('CS_HospitalID') }
    : { DangQianYe: 1, YiShengID: session('ZhiGongID'), HospitalID: session('CS_HospitalID') }

/** The other doctor's name if they wrote the message. */
export function otherWriterName(message: HelpThreadMessage, userRole: ThreadRole) {
  const [otherWriterCode, name] = userRole === 'asking' ? [0, message.YiShengXM] : [1, message.XiaJiYSXM]
  return equals(message.YiShengHFBZ, otherWriterCode) ? (name ?? '') : undefined
}

/** The only thread with this doctor and patient that isn't among the older ones. */
export function findNewThread(
  threads: HelpThreadSummary[] | undefined,
  olderThreads: HelpThreadSummary[],
  { YiShengXM, BingRenXM }: HelpThreadParticipants
) {
  const newThreads = threads?.filter(
    thread =>
      equals(thread.YiShengXM, YiShengXM) &&
      equals(thread.BingRenXM, BingRenXM) &&
      !olderThreads.some(({ openID }) => equals(openID, thread.openID))
  )
  return newThreads?.length === 1 ? newThreads[0] : undefined
}

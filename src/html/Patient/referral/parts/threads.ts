import { is } from '@/script/loose'
import type { ThreadMessage } from '@/script/rows/referral'
import { session } from '@/script/session'

/** Whether the user has asked for advice or has been asked. */
export type Side = 'asking' | 'consulted'

/** The parameters for the threads in which the user is on that side. */
export const ownThreads = (side: Side) =>
  side === 'asking'
    ? { DangQianYe: 1, XiaJiYSID: session('ZhiGongID'), XiaJiYYID: session('CS_HospitalID') }
    : { DangQianYe: 1, YiShengID: session('ZhiGongID'), HospitalID: session('CS_HospitalID') }

/** The other doctor's name if they wrote the message. */
export function otherWriter(message: ThreadMessage, side: Side) {
  const [mark, name] = side === 'asking' ? [0, message.YiShengXM] : [1, message.XiaJiYSXM]
  return is(message.YiShengHFBZ, mark) ? (name ?? '') : undefined
}

import { is } from '@/script/loose'
import type { ThreadMessage } from '@/script/rows/referral'
import { session } from '@/script/session'

/** Whether the user has asked for advice or has been asked. */
export type Side = 'asking' | 'consulted'

/** What the threads of a side are asked for with. */
export const ownThreads = (side: Side) =>
  side === 'asking'
    ? { DangQianYe: 1, XiaJiYSID: session('ZhiGongID'), XiaJiYYID: session('CS_HospitalID') }
    : { DangQianYe: 1, YiShengID: session('ZhiGongID'), HospitalID: session('CS_HospitalID') }

/** The other doctor's name when the message is theirs. */
export function otherWriter(message: ThreadMessage, side: Side) {
  const [mark, name] = side === 'asking' ? [0, message.YiShengXM] : [1, message.XiaJiYSXM]
  return is(message.YiShengHFBZ, mark) ? (name ?? '') : undefined
}

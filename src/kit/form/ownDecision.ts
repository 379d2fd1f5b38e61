import { asText, is, type Loose } from '@/script/loose'
import { M_alert } from '@/script/messages'
import { session } from '@/script/session'
import { trimAll } from '@/script/values'

/**
 * Whether a decision is the one that was given here: all that was sent reads as the hospital has it, and where the record
 * says `by` whom, it was the user. Its answer was lost then, and the next try is refused.
 */
export const isOwnDecision = (by: Loose, ...sentAndFound: [Loose, Loose][]) =>
  is(by, '', session('YongHuXM'), session('ZhiGongID')) &&
  sentAndFound.every(([sent, found]) => trimAll(asText(sent)) === trimAll(asText(found)))

export const tellCounted = () => M_alert('您填写的内容已提交成功，无需重复提交')

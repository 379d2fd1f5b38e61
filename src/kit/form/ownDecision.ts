import { asText, is, type Loose } from '@/script/loose'
import { M_alert } from '@/script/messages'
import { session } from '@/script/session'
import { trimAll } from '@/script/values'
import type { Page } from '@/shell/page'

/**
 * Whether the record has the decision that was given here: all that was sent, and where it says `by` whom, by the user. A
 * colleague's can read the same: it is the own one only if the answer to that was lost.
 */
export const isOwnDecision = (by: Loose, ...sentAndFound: [Loose, Loose][]) =>
  is(by, '', session('YongHuXM'), session('ZhiGongID')) &&
  sentAndFound.every(([sent, found]) => trimAll(asText(sent)) === trimAll(asText(found)))

export async function tellCounted(page: Page) {
  await page.inFront()
  void M_alert('您填写的内容已提交成功，无需重复提交')
}

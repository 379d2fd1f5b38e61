import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import { M_alert, systemAlert } from '@/script/messages'
import { emitRefusedSave } from '@/script/outcome'
import { session } from '@/script/session'
import { trimAll } from '@/script/values'
import type { Page } from '@/shell/page'

/**
 * Whether a record holds the decision that the user has sent: all its values, and the user's name if it says by
 * whom. A colleague's decision may look the same, so use this only when the answer to the user's save was lost.
 */
export const isOwnDecision = (decidedBy: ServiceValue, ...valuePairs: [ServiceValue, ServiceValue][]) =>
  equals(decidedBy, '', session('YongHuXM'), session('ZhiGongID')) &&
  valuePairs.every(([sent, found]) => trimAll(asText(sent)) === trimAll(asText(found)))

export async function alertAlreadySaved(page: Page) {
  await page.untilInFront()
  void M_alert('您填写的内容已提交成功，无需重复提交')
}

/**
 * Refuses a decision on a record that has one by now, because a hospital might accept it and lose the other one. What
 * `DecisionButtons` does then is the same as when the hospital refuses.
 */
export async function refuseSecondDecision(page: Page) {
  await page.untilInFront()
  void systemAlert('已有处理结果，本次未提交')
  emitRefusedSave(page.hostWindow)
}

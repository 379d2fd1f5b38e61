import { useService } from '@/script/api'
import { asText, type ServiceValue } from '@/script/serviceValue'
import { M_alert } from '@/script/messages'
import type { ExamCatalogueItem, ExamOrder, ExamPricing } from '@/script/rows/ordering'
import { useOrderVariant } from '../variants'
import { withExamSumAndNote, withoutOutdatedMark } from '../record'

/** Requests fees, with film unless it has been declined. */
export function useExamFeeLoader() {
  const { postList } = useService()
  const { pricingAction } = useOrderVariant()
  return async (items: ExamCatalogueItem[], JiaoPianF: ServiceValue) => {
    const JiaoPianFY = asText(JiaoPianF) || '1'
    const JianChaFYMXList = items.map(({ LeiXingID, XiangMuID, ShiFouZQ }) => ({
      LeiXingID,
      XiangMuID,
      JiaoPianFY,
      ShiFouZQ
    }))
    const answer: ExamPricing[] | undefined = await postList(
      pricingAction,
      { JianChaFYMXList },
      { progress: 'modal' }
    )
    if (!answer) M_alert('获取检查项目费用出错')
    return answer
  }
}

/** Resolves to an order with new fees, or to undefined after a failure, which an alert reports. */
export function useRepricing() {
  const loadFees = useExamFeeLoader()
  const { feeRowsIn } = useOrderVariant()
  return async (order: ExamOrder) => {
    const answer = await loadFees(order.JianChaList ?? [], order.JiaoPianF)
    if (!answer) return
    return withoutOutdatedMark(
      answer.length ? withExamSumAndNote({ ...order, JianChaFYMXRList: feeRowsIn(answer) }) : order
    )
  }
}

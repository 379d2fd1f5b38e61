import { useService } from '@/script/api'
import { asText, type Loose } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { ExamCatalogueItem, ExamOrder, ExamPricing } from '@/script/rows/ordering'
import { useOrderVariant } from '../variants'
import { summedExams, withoutOutdatedMark } from '../record'

/** Requests fees, with film unless it has been declined. */
export function usePricing() {
  const { postList } = useService()
  const { pricingAction } = useOrderVariant()
  return async (items: ExamCatalogueItem[], JiaoPianF: Loose) => {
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
  const price = usePricing()
  const { feeRows } = useOrderVariant()
  return async (order: ExamOrder) => {
    const answer = await price(order.JianChaList ?? [], order.JiaoPianF)
    if (!answer) return
    return withoutOutdatedMark(
      answer.length ? summedExams({ ...order, JianChaFYMXRList: feeRows(answer) }) : order
    )
  }
}

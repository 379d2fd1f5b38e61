import { useService } from '@/script/api'
import { asText, type Loose } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { ExamCatalogueItem, ExamOrder, ExamPricing } from '@/script/rows/ordering'
import { useOrderCopy } from '../copies'
import { summedExams, unmarked } from '../record'

/** Asks what exams cost; film is charged unless it has been declined. */
export function usePricing() {
  const { postList } = useService()
  const { pricingAction } = useOrderCopy()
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

/** Gives an order with the fees of the items that it has now, or nothing when the doctor has been told why not. */
export function useRepricing() {
  const price = usePricing()
  const { feeRows } = useOrderCopy()
  return async (order: ExamOrder) => {
    const answer = await price(order.JianChaList ?? [], order.JiaoPianF)
    if (!answer) return
    return unmarked(answer.length ? summedExams({ ...order, JianChaFYMXRList: feeRows(answer) }) : order)
  }
}

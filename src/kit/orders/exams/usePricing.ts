import { useService } from '@/script/api'
import { asText, type Loose } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { ExamCatalogueItem, ExamPricing } from '@/script/rows/ordering'
import { useOrderCopy } from '../copies'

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
    const answer = await postList<ExamPricing>(pricingAction, { JianChaFYMXList }, { isProgress: true })
    if (!answer) M_alert('获取检查项目费用出错')
    return answer
  }
}

import { is, type Loose } from '@/script/loose'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'

/**
 * The request parameters for the page's workflow. The window closes once the workflow has been handled, even in
 * another window, because a push may have opened it twice.
 */
export function useItem() {
  const page = usePage<{ WorkFlowID?: Loose }>()
  const LiuChengID = page.pageParam.WorkFlowID ?? ''
  page.on('workflowHandled', ({ WorkFlowID }) => is(WorkFlowID, LiuChengID) && page.closeWindow())
  return { LiuChengID, ZhiGongGH: session('ZhiGongID') }
}

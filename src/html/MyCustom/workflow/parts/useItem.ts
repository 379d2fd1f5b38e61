import { is, type Loose } from '@/script/loose'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'

/**
 * How requests name the item that the page was opened for. Pushes can open several items, or one twice: the page's
 * window closes when its own has been handled, wherever that was done.
 */
export function useItem() {
  const page = usePage<{ WorkFlowID?: Loose }>()
  const LiuChengID = page.pageParam.WorkFlowID ?? ''
  page.on('workflowHandled', ({ WorkFlowID }) => is(WorkFlowID, LiuChengID) && page.closeWindow())
  return { LiuChengID, ZhiGongGH: session('ZhiGongID') }
}

import { equals, type ServiceValue } from '@/script/serviceValue'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'

/**
 * The request parameters for the page's workflow. The window closes once the workflow has been handled, even in
 * another window, because a push may have opened it twice.
 */
export function useWorkflowParams() {
  const page = usePage<{ WorkFlowID?: ServiceValue }>()
  const LiuChengID = page.pageParam.WorkFlowID ?? ''
  page.on('workflowHandled', ({ WorkFlowID }) => equals(WorkFlowID, LiuChengID) && page.closeWindow())
  return { LiuChengID, ZhiGongGH: session('ZhiGongID') }
}

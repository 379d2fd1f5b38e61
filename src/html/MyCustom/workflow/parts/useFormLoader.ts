import { useService, type PostOptions } from '@/script/api'
import type { ServiceValue } from '@/script/serviceValue'
import type { RunningFormField, WorkflowContent } from '@/script/rows/workflow'
import { alert } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { readEntries } from './fields'

/** Loads the form of the page's workflow; undefined after a failure, which the user has been told of. */
export function useFormLoader(workflowParams: { LiuChengID: ServiceValue; ZhiGongGH: ServiceValue }) {
  const { DangQianHDID = '' } = usePage<{ DangQianHDID?: ServiceValue }>().pageParam
  const { post } = useService()
  return async ({ hidesErrors }: PostOptions = {}) => {
    const params = { ...workflowParams, DangQianHDID }
    const answer = await post<WorkflowContent>('GetShenPiNR', params, { progress: 'modal', hidesErrors })
    const form = readEntries<RunningFormField>(answer ?? {})
    if (form.length) return form
    if (answer && !hidesErrors) void alert('获取工作流表单失败,请重试')
  }
}

import type { WindowDescription } from '@/kit/windows/defineWindow'
import { equals } from '@/script/serviceValue'
import { referralReception, applicationReview, type ReviewOptions, type ReviewCount } from './parts/variants'

function defineReviewWindow({
  waitingTabTitle,
  listFrame,
  groupName,
  searchEvent,
  countEvent
}: ReviewOptions): WindowDescription {
  const titleByStatus = { 1: waitingTabTitle, 2: '已确认', 4: '已拒绝' }
  return {
    groupName,
    preload: 2,
    search: {
      placeholder: '请输入姓名、手机号搜索',
      event: searchEvent,
      field: 'keywords',
      onlyOnSubmit: true
    },
    tabs: Object.entries(titleByStatus).map(([status, title]) => ({
      title,
      frame: listFrame,
      pageParam: { type: Number(status) },
      countEvent,
      count: ({ type, count }: ReviewCount) => (equals(type, status) ? count : undefined)
    }))
  }
}

export default {
  'html/DrUnion/NewZY/InHospitalCheck_win': defineReviewWindow(applicationReview),
  'html/DrUnion/NewZY/InHospitalCheckInfo_win': { title: '住院审核', frame: 'InHospitalCheckInfo_frm' },
  'html/DrUnion/NewZY/InHospitalRecieve_win': defineReviewWindow(referralReception),
  'html/DrUnion/NewZY/InHospitalRecieveInfo_win': { title: '转诊接收', frame: 'InHospitalRecieveInfo_frm' }
} satisfies Record<string, WindowDescription>

import type { WindowRow } from '@/kit/windows/pageWindow'
import { is } from '@/script/loose'
import { reception, review, type Family, type ReviewCount } from './parts/families'

function lists({ waitingTab, list, group, searchEvent, countEvent }: Family): WindowRow {
  const titles = { 1: waitingTab, 2: '已确认', 4: '已拒绝' }
  return {
    group,
    preload: 2,
    search: { placeholder: '请输入姓名、手机号搜索', event: searchEvent, field: 'keywords', onButton: true },
    tabs: Object.entries(titles).map(([kind, title]) => ({
      title,
      frame: list,
      pageParam: { type: Number(kind) },
      countEvent,
      count: ({ type, count }: ReviewCount) => (is(type, kind) ? count : undefined)
    }))
  }
}

export default {
  'html/DrUnion/NewZY/InHospitalCheck_win': lists(review),
  'html/DrUnion/NewZY/InHospitalCheckInfo_win': { title: '住院审核', frame: 'InHospitalCheckInfo_frm' },
  'html/DrUnion/NewZY/InHospitalRecieve_win': lists(reception),
  'html/DrUnion/NewZY/InHospitalRecieveInfo_win': { title: '转诊接收', frame: 'InHospitalRecieveInfo_frm' }
} satisfies Record<string, WindowRow>

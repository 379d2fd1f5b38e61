import type { WindowDescription } from '@/kit/windows/defineWindow'
import { equals } from '@/script/serviceValue'
import type { EventPayloads } from '@/shell/events'
import { openWindow } from '@/shell/windows'

/** All tabs share one count event, in which `Status` names the tab. */
const defineCountedTab = (
  frame: string,
  url: string,
  pageParam: { Status: string; [more: string]: unknown }
) => ({
  title: pageParam.Status,
  frame,
  url,
  pageParam,
  countEvent: 'updatWorkFlowCount' as const,
  count: ({ Status, Count }: EventPayloads['updatWorkFlowCount']) =>
    Status === pageParam.Status ? Count : undefined
})

export default {
  'html/MyCustom/WorkFlowListContainer': ({ LeiXingID = '' }) => ({
    title: '我的工作流',
    right: {
      image: 'icon-add',
      click: () => openWindow({ page: 'html/MyCustom/WorkFlowFLList_win', pageParam: { type: 0 } })
    },
    tabs: [
      defineCountedTab('WorkFlowList1', 'WorkFlowList', { Status: '待办', LeiXingID }),
      defineCountedTab('WorkFlowList2', 'WorkFlowList', { Status: '已办', LeiXingID }),
      defineCountedTab('WorkFlowList3', 'WorkFlowList', { Status: '发起', LeiXingID })
    ],
    preload: 2
  }),
  'html/MyCustom/WorkFlowDetailContainer': { title: '工作流详情', frame: 'WorkFlowDetail' },
  'html/MyCustom/WorkFlowOperateContainer': { title: '流程操作', frame: 'WorkFlowOperate' },
  'html/MyCustom/WorkFlowHistoryContainer': { title: '处理历史', frame: 'WorkFlowHistory' },

  'html/MyCustom/WorkFlowDFLList_win': { title: 'OA审批', frame: 'WorkFlowDFLList_frm' },
  'html/MyCustom/WorkFlowFLList_win': ({ type }) => ({
    title: equals(type, 0) ? '发起流程分类' : '发起流程列表',
    frame: 'WorkFlowFLList_frm'
  }),
  'html/MyCustom/WorkFlowAdd_win': { title: '发起流程', frame: 'WorkFlowAdd_frm' },

  'html/MyCustom/WorkFlowList_win': {
    tabs: [
      defineCountedTab('WorkFlowList1', 'WorkFlowList_frm', { Status: '待审批', shbz: 1 }),
      defineCountedTab('WorkFlowList2', 'WorkFlowList_frm', { Status: '已审批', shbz: 2 })
    ],
    preload: 1
  },
  'html/MyCustom/WorkFlowDetail_win': { title: '审批详情', frame: 'WorkFlowDetail_frm' }
} satisfies Record<string, WindowDescription>

import type { WindowDescription } from '@/kit/windows/defineWindow'
import { equals } from '@/script/serviceValue'

export default {
  'html/MyCustom/BingLiFYSHList_win': {
    groupName: 'BingLiFYSH_Group',
    tabs: [
      {
        title: '待审核',
        frame: 'BingLiFYSHList_frm',
        pageParam: { type: 0 },
        countEvent: 'UpdateBingLiFYSHList',
        count: ({ count }) => count
      },
      { title: '已审核', frame: 'BingLiFYSHList_frm', pageParam: { type: 1 } }
    ],
    preload: 1
  },
  'html/MyCustom/BingLiFYSHDetail_win': ({ item }) => ({
    title: equals(item?.ShenQingZT, 2) ? '审批' : '查看',
    frame: 'BingLiFYSHDetail_frm'
  })
} satisfies Record<string, WindowDescription>

import type { WindowDescription } from '@/kit/windows/defineWindow'
import { createNewBookingButton } from '../../parts/bookingWindows'

export default {
  'html/DrUnion/NewJC/MyJianChaYyList': {
    title: '预约检查',
    right: createNewBookingButton('预约检查'),
    groupName: 'JianCha_Group',
    tabs: [
      { title: '已预约', frame: 'JianChaYyList_0', url: 'JianChaYyList', pageParam: { 申请状态: '0' } },
      { title: '已取消', frame: 'JianChaYyList_2', url: 'JianChaYyList', pageParam: { 申请状态: '4' } }
    ]
  },
  'html/DrUnion/NewJC/JianChaYyMessContainer': { title: '检查预约单', frame: 'NewJianChaYyMess' }
} satisfies Record<string, WindowDescription>

import type { WindowDescription } from '@/kit/windows/defineWindow'
import { createNewBookingButton } from '../../parts/bookingWindows'
import { storedChoice } from './parts/choices'

export default {
  'html/DrUnion/NewMZ/GuaHaoKsListContainer': {
    title: '挂号科室选择',
    frame: 'GuaHaoKsList',
    search: { placeholder: '请输入科室名称', event: 'listenkeShiMc', field: 'inputString' }
  },
  'html/DrUnion/NewMZ/GuaHaoHyListContainer': () => ({
    title: `${storedChoice('预约挂号_医生姓名')}-挂号选择`,
    frame: 'GuaHaoHyFl'
  }),
  'html/DrUnion/NewMZ/GuaHaoHyFlContainer': () => ({
    title: `${storedChoice('预约挂号_科室名称')}-${storedChoice('预约挂号_医生姓名')}`,
    frame: 'GuaHaoHyFl'
  }),
  'html/DrUnion/NewMZ/GuaHaoYyContainer': { title: '预约', frame: 'NewGuaHaoYy' },
  'html/DrUnion/NewMZ/YuYueGhContainer': { title: '挂号预约单', frame: 'NewYuYueGhMess' },
  'html/DrUnion/NewMZ/MyGuaHaoYyList': {
    title: '预约挂号',
    right: createNewBookingButton('预约挂号'),
    groupName: 'YuanNei_Group',
    tabs: [
      { title: '预约', frame: 'OaNewsList_0', url: 'YuYueGhList', pageParam: { 预约状态: '1' } },
      { title: '就诊', frame: 'OaNewsList_2', url: 'YuYueGhList', pageParam: { 预约状态: '2' } }
    ]
  }
} satisfies Record<string, WindowDescription>

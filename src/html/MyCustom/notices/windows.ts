import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/MyCustom/HongTouWJ_win': { frame: 'HongTouWJ_frm' },
  'html/MyCustom/ZhiBanXXListContainer': { title: '值班信息', frame: 'ZhiBanXXList' },
  'html/MyCustom/ZhiBanXXListDetailContainer': ({ Title }) => ({
    title: Title,
    frame: 'ZhiBanXXListDetail',
    url: 'html/YuanNeiZiXun/YuanNeiDetail_frm'
  }),
  'html/MyCustom/ZhuanJiaMZYLB_win': { title: '专家门诊一览表', frame: 'ZhuanJiaMZYLB_frm', allowEdit: true }
} satisfies Record<string, WindowDescription>

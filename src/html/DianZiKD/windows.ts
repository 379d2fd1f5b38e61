import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/DianZiKD/DianZiKD_win': {
    title: '电子开单',
    tabs: [
      { title: '挂号', frame: 'GuaHaoLB' },
      { title: '检查检验', frame: 'JianChaJYLB' },
      { title: '床位', frame: 'ChuangWeiLB' }
    ],
    preload: 2
  },
  'html/DianZiKD/GuaHaoXQ_win': { title: '挂号详情', frame: 'GuaHaoXQ' },
  'html/DianZiKD/JianChaJYXQ_win': { title: '检查检验开单信息', frame: 'JianChaJYXQ' },
  'html/DianZiKD/ChuangWeiXQ_win': { title: '预约床位详情', frame: 'ChuangWeiXQ' }
} satisfies Record<string, WindowDescription>

import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/YiDongZj/ydzj_SheZhiContainer': {
    title: '状态设置',
    frame: 'ydzj_SheZhi',
    right: { image: 'icon-edit', click: page => page.send('ydzj_SheZhiBJ') }
  },
  'html/YiDongZj/ydzj_SheZhiKSContainer': { title: '坐诊科室', frame: 'ydzj_SheZhiKS' },
  'html/YiDongZj/ydzj_SheZhiPBContainer': { title: '设置排班', frame: 'ydzj_SheZhiPB' },
  'html/YiDongZj/ydzj_SheZhiBJContainer': {
    title: '公告编辑',
    frame: 'ydzj_SheZhiBJ',
    right: { image: 'icon-add', click: page => page.send('addGongGao') }
  },
  'html/YiDongZj/ydzj_ShuoMingContainer': { title: '提示', frame: 'ydzj_ShuoMing' },
  'html/YiDongZj/ydzj_QianMingSQ_win': { title: '医生签名申请', frame: 'ydzj_QianMingSQ_frm' }
} satisfies Record<string, WindowDescription>

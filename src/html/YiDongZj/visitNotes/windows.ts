import type { WindowDescription } from '@/kit/windows/defineWindow'
import { defineTemplateWindow } from '../parts/defineTemplateWindow'

export default {
  'html/YiDongZj/ydzj_S_ZhuSuBJContainer': { title: '主诉', frame: 'ydzj_S_ZhuSuBJ' },
  'html/YiDongZj/ydzj_S_ZhuSuMBContainer': defineTemplateWindow('主诉模板', 'ydzj_S_ZhuSuMB', [
    'ydzj_S_zsmb_benren',
    'ydzj_S_zsmb_keshi'
  ]),
  'html/YiDongZj/ydzj_S_tigeContainer': { title: '体征', frame: 'ydzj_S_tige' },
  'html/YiDongZj/ydzj_S_JiWangSContainer': { title: '既往病史', frame: 'ydzj_S_JiWangS' },
  'html/YiDongZj/ydzj_S_HunYuSContainer': { title: '婚育史', frame: 'ydzj_S_HunYuS' },
  'html/YiDongZj/ydzj_S_GuoMingSContainer': { title: '过敏史', frame: 'ydzj_S_GuoMingS' },
  'html/YiDongZj/ydzj_S_JiaZuSContainer': { title: '家族史', frame: 'ydzj_S_JiaZuS' },
  'html/YiDongZj/ydzj_S_GeRenXGContainer': { title: '个人不良嗜好', frame: 'ydzj_S_GeRenXG' },
  'html/YiDongZj/ydzj_O_XianBingSContainer': { title: '现病史', frame: 'ydzj_O_XianBingS' },
  'html/YiDongZj/ydzj_O_TiZhengBJContainer': { title: '体征', frame: 'ydzj_O_TiZhengBJ' },
  'html/YiDongZj/ydzj_P_ChuLiYJBJContainer': { title: '处理意见', frame: 'ydzj_P_ChuLiYJ' },
  'html/YiDongZj/ydzj_P_ChuLiYJMBContainer': defineTemplateWindow('处理意见模板', 'ydzj_P_ChuLiYJMB', [
    'ydzj_P_ChuLiYJMB_benren',
    'ydzj_P_ChuLiYJMB_keshi'
  ])
} satisfies Record<string, WindowDescription>

import type { WindowDescription } from '@/kit/windows/defineWindow'
import { equals } from '@/script/serviceValue'

export default {
  'html/YiDongZj/ydzj_M_XiYaoFContainer': ({ chufangJson }) => ({
    title: equals(chufangJson.ChuFangLX, 2) ? '成药方' : '西药方',
    frame: 'ydzj_M_XiYaoF'
  }),
  'html/YiDongZj/ydzj_M_CaoYaoFContainer': { title: '草药方', frame: 'ydzj_M_CaoYaoF' },
  'html/YiDongZj/ydzj_M_YongFaContainer': ({ chufangJson }) => ({
    title: '草药方',
    frame: 'ydzj_M_YongFa',
    pageParam: { mess: chufangJson }
  }),
  'html/YiDongZj/ydzj_M_GyfsContainer': { title: '用法', frame: 'ydzj_M_Gyfs' },
  'html/YiDongZj/ydzj_M_PinLvContainer': { title: '频次', frame: 'ydzj_M_PinLv' },
  'html/YiDongZj/ydzj_M_FuYiZhuContainer': { title: '父医嘱', frame: 'ydzj_M_FuYiZhu' },
  'html/YiDongZj/ydzj_M_ChuFangLBContainer': { title: '处方类别', frame: 'ydzj_M_ChuFangLB' },
  'html/YiDongZj/ydzj_M_ChuFangTypeContainer': { title: '处方类别', frame: 'ydzj_M_ChuFangType' },
  'html/YiDongZj/ydzj_M_YPCYYFContainer': { title: '常用用法', frame: 'ydzj_M_YPCYYF' },
  'html/YiDongZj/ydzj_M_YongYaoSMContainer': { title: '用药说明', frame: 'ydzj_M_YongYaoSM' }
} satisfies Record<string, WindowDescription>

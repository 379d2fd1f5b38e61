import { examOrderWindow, labOrTreatmentWindow } from '@/kit/orders/hosts'
import type { SharedPage, WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/HuanZheGL/KaiDanJCJY/KaiDanJCJYCGContainer': { title: '检验检查开单成功', frame: 'KaiDanJCJYCG' },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianChaBaseContainer': examOrderWindow('ydzj_E_MessMainContainer'),
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianYanBaseContainer': labOrTreatmentWindow,
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianChaBSZYContainer': { title: '病史说明', frame: 'ydzj_E_JianChaBSZY' },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianChaBSZY': {
    page: () => import('@/kit/orders/exams/ydzj_E_JianChaBSZY.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianChaBW': {
    page: () => import('@/kit/orders/exams/ydzj_E_JianChaBW.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianChaDBW': {
    page: () => import('@/kit/orders/exams/ydzj_E_JianChaDBW.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianChaFX': {
    page: () => import('@/kit/orders/exams/ydzj_E_JianChaFX.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianChaLX': {
    page: () => import('@/kit/orders/exams/ydzj_E_JianChaLX.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianChaXM': {
    page: () => import('@/kit/orders/exams/ydzj_E_JianChaXM.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianChaXMQR': {
    page: () => import('@/kit/orders/exams/ydzj_E_JianChaXMQR.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianChaXMXX': {
    page: () => import('@/kit/orders/exams/ydzj_E_JianChaXMXX.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_Dialog_JianYanYangBen': {
    page: () => import('@/kit/orders/labs/ydzj_Dialog_JianYanYangBen.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianYanXM': {
    page: () => import('@/kit/orders/labs/ydzj_E_JianYanXM.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianYanXMChild': {
    page: () => import('@/kit/orders/labs/ydzj_E_JianYanXMChild.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianYanXMChoosed': {
    page: () => import('@/kit/orders/labs/ydzj_E_JianYanXMChoosed.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianYanXMQR': {
    page: () => import('@/kit/orders/labs/ydzj_E_JianYanXMQR.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianYanXMSelect': {
    page: () => import('@/kit/orders/labs/ydzj_E_JianYanXMSelect.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianYanXMSelectContainer': {
    page: () => import('@/kit/orders/labs/ydzj_E_JianYanXMSelectContainer.vue')
  },
  'html/HuanZheGL/KaiDanJCJY/ydzj_E_JianYanXMXX': {
    page: () => import('@/kit/orders/labs/ydzj_E_JianYanXMXX.vue')
  }
} satisfies Record<string, WindowDescription | SharedPage>

import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/Login/SlideNews_win': { title: '首页轮播图新闻', frame: 'SlideNews_frm' }
} satisfies Record<string, WindowDescription>

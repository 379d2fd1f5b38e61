import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/DrUnion/NewGY/ZiXunListContainer': { title: '资讯', frame: 'ZiXunList' },
  'html/DrUnion/NewGY/ZiXunDetailContainer': { title: '资讯详情', frame: 'ZiXunDetail' }
} satisfies Record<string, WindowDescription>

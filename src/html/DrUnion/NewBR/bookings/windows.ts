import type { SharedPage, WindowRow } from '@/kit/windows/pageWindow'

const byPeriod = (title: string, url: string): WindowRow => ({
  title,
  tabs: ['本周', '本月', '全部'].map((period, code) => ({
    title: period,
    frame: `${url}${code}`,
    url,
    pageParam: { ChaXunSJD: String(code) }
  }))
})

const list = { page: () => import('./parts/PeriodBookings.vue') }

export default {
  'html/DrUnion/NewBR/BingRenJCJL': list,
  'html/DrUnion/NewBR/BingRenMZJL': list,
  'html/DrUnion/NewBR/BingRenZYJL': list,
  'html/DrUnion/NewBR/BingRenJCJLContainer': byPeriod('检查记录', 'BingRenJCJL'),
  'html/DrUnion/NewBR/BingRenMZJLContainer': byPeriod('挂号纪录', 'BingRenMZJL'),
  'html/DrUnion/NewBR/BingRenZYJLContainer': byPeriod('住院记录', 'BingRenZYJL')
} satisfies Record<string, SharedPage | WindowRow>

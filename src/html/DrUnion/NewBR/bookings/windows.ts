import type { SharedPage, WindowDescription } from '@/kit/windows/defineWindow'

const definePeriodWindow = (title: string, url: string): WindowDescription => ({
  title,
  tabs: ['本周', '本月', '全部'].map((periodName, periodCode) => ({
    title: periodName,
    frame: `${url}${periodCode}`,
    url,
    pageParam: { ChaXunSJD: String(periodCode) }
  }))
})

const bookingsPage = { page: () => import('./parts/PeriodBookings.vue') }

export default {
  'html/DrUnion/NewBR/BingRenJCJL': bookingsPage,
  'html/DrUnion/NewBR/BingRenMZJL': bookingsPage,
  'html/DrUnion/NewBR/BingRenZYJL': bookingsPage,
  'html/DrUnion/NewBR/BingRenJCJLContainer': definePeriodWindow('检查记录', 'BingRenJCJL'),
  'html/DrUnion/NewBR/BingRenMZJLContainer': definePeriodWindow('挂号纪录', 'BingRenMZJL'),
  'html/DrUnion/NewBR/BingRenZYJLContainer': definePeriodWindow('住院记录', 'BingRenZYJL')
} satisfies Record<string, SharedPage | WindowDescription>

import type { WindowDescription } from '@/kit/windows/defineWindow'
import { session } from '@/script/session'
import { settings } from '@/script/settings'
import { closeToRoot } from '@/script/windows'
import { usePage } from '@/shell/page'

export default {
  'html/MyCustom/YunYingContainer': () => {
    usePage().onBack(closeToRoot)
    return { title: '我的定制', frame: 'Yewu_main' }
  },
  'html/MyCustom/DingZhiHtmlStrContainer': ({ url = '', title = '' }) => ({
    title,
    frame: 'DingZhiHtmlStr',
    pageParam: { url, title }
  }),
  // The hospitals' pages expect exactly this ending, even if `url` already has a query.
  'html/MyCustom/DingZhiContainer': ({ url }) => ({
    frame: url ? 'mydingzhi' : '',
    url: `${url}?ZhiGongID=${session('ZhiGongID')}&HospitalID=${session('CS_HospitalID')}`,
    isOutside: true
  }),
  'html/MyCustom/GuaHaoTjContainer': () => ({
    title: '今日挂号',
    frame: 'GuaHaoGk',
    url: settings.biRegistrationsChartAddress,
    isOutside: true
  })
} satisfies Record<string, WindowDescription>

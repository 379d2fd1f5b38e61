import type { WindowDescription } from '@/kit/windows/defineWindow'
import { settings } from '@/script/settings'

export default {
  'html/BingRenXx/ShouShuInfoContainer': { title: 'XXXX手术申请单', frame: 'ShouShuInfo' },
  'html/BingRenXx/TiWenDContainer': () => ({
    title: '检查影像',
    frame: 'JianChaYX',
    url: settings.temperatureChartAddress,
    isOutside: true
  })
} satisfies Record<string, WindowDescription>

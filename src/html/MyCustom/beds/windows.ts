import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/MyCustom/ChuangWeiShiYongContainer': { title: '床位使用', frame: 'ChuangWeiShiYong' },
  'html/MyCustom/BingQuDTContainer': { title: '病区动态', frame: 'BingQuDT' }
} satisfies Record<string, WindowDescription>

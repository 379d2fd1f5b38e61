import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/More/geRenXXContainer': { title: '医生详细', frame: 'geRenXX' },
  'html/More/manYiDuContainer': { title: '满意度概述', frame: 'manYiDu', headerH: 20, footH: 2 },
  'html/More/showJiuZhenShuContainer': { title: '日就诊量详细', frame: 'showJiuZhenShu', headerH: 20 }
} satisfies Record<string, WindowDescription>

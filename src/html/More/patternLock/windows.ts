import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/More/PatternLockContainer': { title: '手势密码', frame: 'PatternLockController' }
} satisfies Record<string, WindowDescription>

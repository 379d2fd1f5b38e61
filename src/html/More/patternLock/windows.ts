import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/More/PatternLockContainer': { title: '手势密码', frame: 'PatternLockController' }
} satisfies Record<string, WindowRow>

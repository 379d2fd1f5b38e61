import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/DrUnion/NewZY/YuYueZyMessContainer': { title: '入院申请单', frame: 'NewYuYueZyMess' }
} satisfies Record<string, WindowDescription>

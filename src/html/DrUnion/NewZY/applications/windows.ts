import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/DrUnion/NewZY/YuYueZyMessContainer': { title: '入院申请单', frame: 'NewYuYueZyMess' }
} satisfies Record<string, WindowRow>

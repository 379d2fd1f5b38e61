import type { WindowRow } from '@/kit/pageWindow'

export default {
  'html/More/FeedbackContainer': { title: '意见反馈', frame: 'Feedback' },
  'html/More/XiaoXiTXContainer': { title: '新消息提醒', frame: 'XiaoXiTX' },
  'html/More/PatternLockContainer': { title: '手势密码', frame: 'PatternLockController' }
} satisfies Record<string, WindowRow>

import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/More/FeedbackContainer': { title: '意见反馈', frame: 'Feedback' },
  'html/More/XiaoXiTXContainer': { title: '新消息提醒', frame: 'XiaoXiTX' },
  'html/More/JifenContainer': { title: '积分明细', frame: 'Jifen' }
} satisfies Record<string, WindowDescription>

import type { WindowRow } from '@/kit/pageWindow'
import { session } from '@/script/session'

const ownAboutPages: Record<string, string> = { '0103': 'About_frm0103', '2016': 'About_frm2016' }

export default {
  'html/More/FeedbackContainer': { title: '意见反馈', frame: 'Feedback' },
  'html/More/XiaoXiTXContainer': { title: '新消息提醒', frame: 'XiaoXiTX' },
  'html/More/PatternLockContainer': { title: '手势密码', frame: 'PatternLockController' },
  'html/More/About_win': () => ({
    title: '关于',
    frame: ownAboutPages[session('HospitalID')] ?? 'About_frm'
  }),
  'html/More/JifenContainer': { title: '积分明细', frame: 'Jifen' },
  'html/More/geRenXXContainer': { title: '医生详细', frame: 'geRenXX' },
  'html/More/manYiDuContainer': { title: '满意度概述', frame: 'manYiDu', headerH: 20, footH: 2 },
  'html/More/showJiuZhenShuContainer': { title: '日就诊量详细', frame: 'showJiuZhenShu', headerH: 20 }
} satisfies Record<string, WindowRow>

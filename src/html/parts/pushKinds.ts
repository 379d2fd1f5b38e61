import { openPushedMail } from '@/kit/mail/mail'
import { openFurtherRecord, setPatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import { asText, type ServiceValue } from '@/script/serviceValue'
import type { PushKind } from '@/script/rows/home'
import { sendEvent } from '@/shell/events'
import type { StorageKeyOf } from '@/shell/storage'
import { unusedWindowName, isWindowOpen, openWindow } from '@/shell/windows'
import { openFZPY, openTWZX, openYMZ } from './clinicEntries'

/** The data of a push. The fields depend on the kind of push. */
export type PushMessageExtra = Record<string, ServiceValue> & { 新消息模块?: PushKind }

export interface PushPrompt {
  text: string
  /** Storage key for the minute of the last prompt. Only one shows each minute. */
  lastPromptTimeKey?: StorageKeyOf<string>
  /** Storage key of a flag in the message centre that is set to 1 when the prompt shows. */
  flagKeyToSet?: StorageKeyOf<0 | 1>
  /** What "查看" opens. By default, it opens the same page as a tap on the notification. */
  openFromPrompt?: (extra: PushMessageExtra) => void
}

interface PushRoute {
  /** When the push arrives, open pages get an event, and the module of its kind, if any, is marked as new. */
  isAnnounced?: true
  /** The notification shows before others, and again until the page that it opens has been seen. */
  isUrgent?: true
  /** Storage key of a flag in the message centre that is set to 1 when the push arrives. */
  flagKeyToSet?: StorageKeyOf<0 | 1>
  /** Storage key of a flag that a tap on the notification clears. */
  flagKeyToClear?: StorageKeyOf<0 | 1>
  prompt?: PushPrompt
  /** Code of the module that loses its mark with a tap on the notification. */
  moduleCodeToUnmark?: string
  open?: (extra: PushMessageExtra, options?: OpenOptions) => void
  /** The text of the notification stays in sight on the opened page, because that page says less. */
  keepsText?: true
}

interface OpenOptions {
  noticeText?: string
  /** Name of the window that an earlier push about the same thing has opened. Its page is replaced. */
  windowName?: string
}

function openPage(page: string, pageParam?: unknown, windowName = page.split('/').at(-1)!) {
  // An open window keeps what the user has written in it; only its lists reload.
  if (isWindowOpen(windowName)) sendEvent('reopened', { window: windowName })
  openWindow({ name: windowName, page: `html/${page}`, pageParam })
}

const bedFieldOf = (pushData: PushMessageExtra) => ({ 床号: pushData.DangQianCW })

function openLabReport(
  pushData: PushMessageExtra,
  { windowName = unusedWindowName('JianYanInfo_win') }: OpenOptions = {}
) {
  const { DangQianCW, BingRenXM, JianYanZBMC } = pushData
  const title = `${DangQianCW ? `${DangQianCW}床 ` : ''}${asText(BingRenXM)} ${asText(JianYanZBMC)}`
  setPatient(pushData, bedFieldOf(pushData))
  // Whether the page reads `json` or `item` depends on the hospital.
  const pageParam = { index: 0, json: JSON.stringify([pushData]), item: pushData, title }
  openWindow({ name: windowName, page: 'html/Patient/JianYanInfo_win', pageParam, reload: true })
}
function openExamReport(
  pushData: PushMessageExtra,
  { noticeText, windowName = unusedWindowName('JianChaInfo_win') }: OpenOptions = {}
) {
  const [jianChaId, title] = [pushData.检查ID ?? '', pushData.检查项目 ?? '']
  setPatient({ ...pushData, notice: noticeText }, bedFieldOf(pushData))
  const pageParam = { jianChaId, title }
  openWindow({ name: windowName, page: 'html/Patient/JianChaContainer', pageParam, reload: true })
}
const openPushedRecord = (pushData: PushMessageExtra, { windowName }: OpenOptions = {}) =>
  openFurtherRecord(pushData, { overrides: bedFieldOf(pushData), name: windowName })
function openWorkflow(pushData: PushMessageExtra) {
  const { 流程ID: WorkFlowID, 当前活动ID: DangQianHDID, 附件数量: FuJianSL } = pushData
  const item = { WorkFlowID, Status: '待办', DangQianHDID, FuJianSL }
  openPage('MyCustom/WorkFlowDetailContainer', item, unusedWindowName('WorkFlowDetailContainer'))
}
const openSignature = ({ ID }: PushMessageExtra) => openPage('YiDongQM/YiDongQMDetail_win', { ID })
const openFeedback = () => openPage('More/FeedbackContainer')
const openZXWXZ = () => openPage('YiDongZj/ZiXunWZ_win', { title: '咨询问诊' })

const labCriticalValueRoute: PushRoute = { isUrgent: true, flagKeyToClear: '危机值推送', open: openLabReport }
const examCriticalValueRoute: PushRoute = { isUrgent: true, open: openExamReport }
const patientChatRoute: PushRoute = {
  prompt: {
    text: '您有新的图文咨询 ~',
    lastPromptTimeKey: 'ydzj_havetwzxTime',
    flagKeyToSet: '新的未读消息',
    openFromPrompt: openTWZX
  }
}

/** What each kind of push does when it arrives and when its notification is tapped. */
export const routeByPushKind: Record<PushKind, PushRoute> = {
  医学资讯: { isAnnounced: true },
  院内资讯: { isAnnounced: true },
  典型病例: { isAnnounced: true },
  医联体资讯: { isAnnounced: true },
  注册审核推送: {
    isAnnounced: true,
    moduleCodeToUnmark: 'N14',
    open: () => openPage('Login/RegisterCheck_win', { title: '注册审核' })
  },
  新邮件推送: {
    isAnnounced: true,
    moduleCodeToUnmark: 'N07',
    open: pushData => openPushedMail(appService, pushData.邮件ID)
  },
  新审批推送: { isAnnounced: true, moduleCodeToUnmark: 'C05', open: openWorkflow },
  抗生素审批: {
    isAnnounced: true,
    flagKeyToSet: '抗生素审批',
    flagKeyToClear: '抗生素审批',
    open: item =>
      openPage('Message/KangShengSuDetail_win', { item }, unusedWindowName('KangShengSuDetail_win'))
  },
  移动签名: { isAnnounced: true, prompt: { text: '您有新的移动签名 ~' }, open: openSignature },
  危机值推送: { ...labCriticalValueRoute, isAnnounced: true, flagKeyToSet: '危机值推送' },
  危急值推送: labCriticalValueRoute,
  检查危机值推送: examCriticalValueRoute,
  检查危急值推送: examCriticalValueRoute,
  血糖危急值: { isUrgent: true, open: openPushedRecord, keepsText: true },
  意见反馈: { open: openFeedback },
  意见反馈回复信息: { open: openFeedback },
  新诊间咨询推送: {
    prompt: {
      text: '您有新的在线问诊 ~',
      lastPromptTimeKey: 'ydzj_havewzTime',
      openFromPrompt: openYMZ
    }
  },
  新诊间图文咨询推送: patientChatRoute,
  门诊聊天信息: patientChatRoute,
  新诊间复诊配药推送: {
    prompt: {
      text: '您有新的复诊配药申请 ~',
      lastPromptTimeKey: 'ydzj_havefzpyTime',
      openFromPrompt: openFZPY
    }
  },
  咨询问诊申请: { prompt: { text: '您有新的咨询问诊申请 ~' }, open: openZXWXZ },
  咨询问诊消息回复: { prompt: { text: '您有新的咨询问诊消息回复 ~' }, open: openZXWXZ },
  患者问诊消息: { open: openYMZ }
}
export const routeOf = ({ 新消息模块: kind }: PushMessageExtra) => (kind ? routeByPushKind[kind] : undefined)

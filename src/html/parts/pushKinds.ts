import { openPushedMail } from '@/kit/mail/mail'
import { openFurtherRecord, setPatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import { asText, type Loose } from '@/script/loose'
import type { PushKind } from '@/script/rows/home'
import { send } from '@/shell/events'
import type { KeyOf } from '@/shell/storage'
import { freeName, isOpen, openWindow } from '@/shell/windows'
import { openFZPY, openTWZX, openYMZ } from './clinicEntries'

/** The data of a push. The fields depend on the kind of push. */
export type PushMessageExtra = Record<string, Loose> & { 新消息模块?: PushKind }

export interface PushPrompt {
  text: string
  /** Storage key for the minute of the last prompt. Only one shows each minute. */
  minuteKey?: KeyOf<string>
  /** Storage key of a flag in the message centre that is set to 1 when the prompt shows. */
  setsFlag?: KeyOf<0 | 1>
  /** What "查看" opens. By default, it opens the same page as a tap on the notification. */
  view?: (extra: PushMessageExtra) => void
}

interface PushRoute {
  /** When the push arrives, open pages get an event, and the module of its kind, if any, is marked as new. */
  isAnnounced?: true
  /** The notification shows before others, and again until the page that it opens has been seen. */
  isUrgent?: true
  /** Storage key of a flag in the message centre that is set to 1 when the push arrives. */
  setsFlag?: KeyOf<0 | 1>
  /** Storage key of a flag that a tap on the notification clears. */
  clearsFlag?: KeyOf<0 | 1>
  prompt?: PushPrompt
  /** Code of the module that loses its mark with a tap on the notification. */
  unmarks?: string
  open?: (extra: PushMessageExtra, options?: OpenOptions) => void
  /** The text of the notification stays in sight on the opened page, because that page says less. */
  keepsText?: true
}

interface OpenOptions {
  /** Text of the notification. */
  text?: string
  /** Name of the window that an earlier push about the same thing has opened. Its page is replaced. */
  name?: string
}

function open(page: string, pageParam?: unknown, name = page.split('/').at(-1)!) {
  // An open window keeps what the user has written in it; only its lists reload.
  if (isOpen(name)) send('reopened', { window: name })
  openWindow({ name, page: `html/${page}`, pageParam })
}

const bedOf = (extra: PushMessageExtra) => ({ 床号: extra.DangQianCW })

function openLabReport(extra: PushMessageExtra, { name = freeName('JianYanInfo_win') }: OpenOptions = {}) {
  const { DangQianCW, BingRenXM, JianYanZBMC } = extra
  const title = `${DangQianCW ? `${DangQianCW}床 ` : ''}${asText(BingRenXM)} ${asText(JianYanZBMC)}`
  setPatient(extra, bedOf(extra))
  // Whether the page reads `json` or `item` depends on the hospital.
  const pageParam = { index: 0, json: JSON.stringify([extra]), item: extra, title }
  openWindow({ name, page: 'html/Patient/JianYanInfo_win', pageParam, reload: true })
}
function openExamReport(
  extra: PushMessageExtra,
  { text, name = freeName('JianChaInfo_win') }: OpenOptions = {}
) {
  const [jianChaId, title] = [extra.检查ID ?? '', extra.检查项目 ?? '']
  setPatient({ ...extra, notice: text }, bedOf(extra))
  const pageParam = { jianChaId, title }
  openWindow({ name, page: 'html/Patient/JianChaContainer', pageParam, reload: true })
}
const openPushedRecord = (extra: PushMessageExtra, { name }: OpenOptions = {}) =>
  openFurtherRecord(extra, { overrides: bedOf(extra), name })
function openWorkflow(extra: PushMessageExtra) {
  const { 流程ID: WorkFlowID, 当前活动ID: DangQianHDID, 附件数量: FuJianSL } = extra
  const item = { WorkFlowID, Status: '待办', DangQianHDID, FuJianSL }
  open('MyCustom/WorkFlowDetailContainer', item, freeName('WorkFlowDetailContainer'))
}
const openSignature = ({ ID }: PushMessageExtra) => open('YiDongQM/YiDongQMDetail_win', { ID })
const openFeedback = () => open('More/FeedbackContainer')
const openZXWXZ = () => open('YiDongZj/ZiXunWZ_win', { title: '咨询问诊' })

const labCriticalValue: PushRoute = { isUrgent: true, clearsFlag: '危机值推送', open: openLabReport }
const examCriticalValue: PushRoute = { isUrgent: true, open: openExamReport }
const pictureConsultation: PushRoute = {
  prompt: {
    text: '您有新的图文咨询 ~',
    minuteKey: 'ydzj_havetwzxTime',
    setsFlag: '新的未读消息',
    view: openTWZX
  }
}

/** What each kind of push does when it arrives and when its notification is tapped. */
export const pushKinds: Record<PushKind, PushRoute> = {
  医学资讯: { isAnnounced: true },
  院内资讯: { isAnnounced: true },
  典型病例: { isAnnounced: true },
  医联体资讯: { isAnnounced: true },
  注册审核推送: {
    isAnnounced: true,
    unmarks: 'N14',
    open: () => open('Login/RegisterCheck_win', { title: '注册审核' })
  },
  新邮件推送: {
    isAnnounced: true,
    unmarks: 'N07',
    open: extra => openPushedMail(appService, extra.邮件ID)
  },
  新审批推送: { isAnnounced: true, unmarks: 'C05', open: openWorkflow },
  抗生素审批: {
    isAnnounced: true,
    setsFlag: '抗生素审批',
    clearsFlag: '抗生素审批',
    open: item => open('Message/KangShengSuDetail_win', { item }, freeName('KangShengSuDetail_win'))
  },
  移动签名: { isAnnounced: true, prompt: { text: '您有新的移动签名 ~' }, open: openSignature },
  危机值推送: { ...labCriticalValue, isAnnounced: true, setsFlag: '危机值推送' },
  危急值推送: labCriticalValue,
  检查危机值推送: examCriticalValue,
  检查危急值推送: examCriticalValue,
  血糖危急值: { isUrgent: true, open: openPushedRecord, keepsText: true },
  意见反馈: { open: openFeedback },
  意见反馈回复信息: { open: openFeedback },
  新诊间咨询推送: {
    prompt: { text: '您有新的在线问诊 ~', minuteKey: 'ydzj_havewzTime', view: openYMZ }
  },
  新诊间图文咨询推送: pictureConsultation,
  门诊聊天信息: pictureConsultation,
  新诊间复诊配药推送: {
    prompt: { text: '您有新的复诊配药申请 ~', minuteKey: 'ydzj_havefzpyTime', view: openFZPY }
  },
  咨询问诊申请: { prompt: { text: '您有新的咨询问诊申请 ~' }, open: openZXWXZ },
  咨询问诊消息回复: { prompt: { text: '您有新的咨询问诊消息回复 ~' }, open: openZXWXZ },
  患者问诊消息: { open: openYMZ }
}
export const routeOf = ({ 新消息模块: kind }: PushMessageExtra) => (kind ? pushKinds[kind] : undefined)

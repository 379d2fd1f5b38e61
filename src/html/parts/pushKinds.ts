import { openPushedMail } from '@/kit/mail/mail'
import { openFurtherRecord, setPatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import { asText, type Loose } from '@/script/loose'
import type { PushKind } from '@/script/rows/home'
import { send } from '@/shell/events'
import { freeName, isOpen, openWindow } from '@/shell/windows'
import { openFZPY, openTWZX, openYMZ } from './clinicEntries'

/** What a push is about. Its fields depend on its kind. */
export type PushMessageExtra = Record<string, Loose> & { 新消息模块?: PushKind }

export interface PushPrompt {
  text: string
  /** At most one in a minute; the key keeps the minute of the last. */
  everyMinute?: string
  /** A flag of the message hub that goes up with it. */
  raises?: string
  /** Absent: the same as a tap on the notification. */
  view?: (extra: PushMessageExtra) => void
}

interface PushRoute {
  /** Tells the open pages of its arrival; a module that belongs to the kind gets its mark. */
  isAnnounced?: true
  /** Its notification comes first, and comes back until the page that it opens `countsAsSeen`. */
  isUrgent?: true
  /** A flag of the message hub: 1 with the arrival, 0 with the tap. */
  raises?: string
  lowers?: string
  prompt?: PushPrompt
  /** A tap on the notification takes the mark off this module. */
  unmarks?: string
  open?: (extra: PushMessageExtra, options?: OpenOptions) => void
  /** What it opens says less than the notification, whose words stay in sight there. */
  keepsWords?: true
}

interface OpenOptions {
  /** The notification's own. */
  text?: string
  /** The window of a former report of the same, which this one takes the place of. */
  name?: string
}

function open(page: string, pageParam?: unknown, name = page.split('/').at(-1)!) {
  // What has been written there stays; its lists load anew.
  if (isOpen(name)) send('reopened', { window: name })
  openWindow({ name, page: `html/${page}`, pageParam })
}

const bedOf = (extra: PushMessageExtra) => ({ 床号: extra.DangQianCW })

function openLabReport(extra: PushMessageExtra, { name = freeName('JianYanInfo_win') }: OpenOptions = {}) {
  const { DangQianCW, BingRenXM, JianYanZBMC } = extra
  const title = `${DangQianCW ? `${DangQianCW}床 ` : ''}${asText(BingRenXM)} ${asText(JianYanZBMC)}`
  setPatient(extra, bedOf(extra))
  // Hospitals differ in which of the two the page reads.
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
  openFurtherRecord(extra, { own: bedOf(extra), name })
function openWorkflow(extra: PushMessageExtra) {
  const { 流程ID: WorkFlowID, 当前活动ID: DangQianHDID, 附件数量: FuJianSL } = extra
  const item = { WorkFlowID, Status: '待办', DangQianHDID, FuJianSL }
  open('MyCustom/WorkFlowDetailContainer', item, freeName('WorkFlowDetailContainer'))
}
const openSignature = ({ ID }: PushMessageExtra) => open('YiDongQM/YiDongQMDetail_win', { ID })
const openFeedback = () => open('More/FeedbackContainer')
const openZXWXZ = () => open('YiDongZj/ZiXunWZ_win', { title: '咨询问诊' })

const labCriticalValue: PushRoute = { isUrgent: true, lowers: '危机值推送', open: openLabReport }
const examCriticalValue: PushRoute = { isUrgent: true, open: openExamReport }
const pictureConsultation: PushRoute = {
  prompt: {
    text: '您有新的图文咨询 ~',
    everyMinute: 'ydzj_havetwzxTime',
    raises: '新的未读消息',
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
    raises: '抗生素审批',
    lowers: '抗生素审批',
    open: item => open('Message/KangShengSuDetail_win', { item }, freeName('KangShengSuDetail_win'))
  },
  移动签名: { isAnnounced: true, prompt: { text: '您有新的移动签名 ~' }, open: openSignature },
  危机值推送: { ...labCriticalValue, isAnnounced: true, raises: '危机值推送' },
  危急值推送: labCriticalValue,
  检查危机值推送: examCriticalValue,
  检查危急值推送: examCriticalValue,
  血糖危急值: { isUrgent: true, open: openPushedRecord, keepsWords: true },
  意见反馈: { open: openFeedback },
  意见反馈回复信息: { open: openFeedback },
  新诊间咨询推送: {
    prompt: { text: '您有新的在线问诊 ~', everyMinute: 'ydzj_havewzTime', view: openYMZ }
  },
  新诊间图文咨询推送: pictureConsultation,
  门诊聊天信息: pictureConsultation,
  新诊间复诊配药推送: {
    prompt: { text: '您有新的复诊配药申请 ~', everyMinute: 'ydzj_havefzpyTime', view: openFZPY }
  },
  咨询问诊申请: { prompt: { text: '您有新的咨询问诊申请 ~' }, open: openZXWXZ },
  咨询问诊消息回复: { prompt: { text: '您有新的咨询问诊消息回复 ~' }, open: openZXWXZ },
  患者问诊消息: { open: openYMZ }
}
export const routeOf = ({ 新消息模块: kind }: PushMessageExtra) => (kind ? pushKinds[kind] : undefined)

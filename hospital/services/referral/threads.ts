import type { PartnerDoctor, HelpThreadMessage, HelpThreadSummary } from '../../../src/script/rows/referral'
import { serverDate, timeText } from '../../dates'
import { defaultHospitalId } from '../../institutions'
import { defineActions, refuse, type Context } from '../../service'
import { adviceThreadsOf, type AdviceThread } from '../../world/referral/threads'
import type { Staff } from '../../world/staff'

/** Doctors whom a user may ask: for community staff those of their hospital, for others those of another one. */
function findAdvisers({ hospital, user }: Context) {
  const partnerHospitalId = user.hospitalId === '0009' ? defaultHospitalId : '0009'
  return hospital.world
    .institution(user.communityId ? user.hospitalId : partnerHospitalId)
    .staff.filter(
      ({ category, title, department }) => category === '医生' && title !== '住院医师' && department.ward
    )
}

const findOwnThread = (id: string, { hospital, user }: Context) =>
  adviceThreadsOf(hospital.world).find(
    thread => thread.id === id && [thread.askingDoctor, thread.consultedDoctor].includes(user)
  )

export default defineActions({
  'API_BingRenYW.svc': {
    GetTaYuanYSXX: (_, context) =>
      findAdvisers(context).map(({ staffNumber, name }): PartnerDoctor => ({
        ZhiGongID: staffNumber,
        ZhiGongXM: name
      }))
  },

  'API_YiLianTGY.svc': {
    /** Threads that the user has begun or is asked in; the latest message comes first. */
    GetZaiXianBZList: ({ XiaJiYSID }, { hospital, user }) =>
      adviceThreadsOf(hospital.world)
        .filter(thread => thread[XiaJiYSID ? 'askingDoctor' : 'consultedDoctor'] === user)
        .toSorted((a, b) => b.messages.at(-1)!.sentAt.getTime() - a.messages.at(-1)!.sentAt.getTime())
        .map(thread => toSummary(thread, user)),

    GetZaiXianBZ({ OpenID }, context) {
      const thread = findOwnThread(OpenID, context)
      if (!thread) return []
      for (const message of thread.messages) message.isRead ||= message.author !== context.user
      return thread.messages.map(message => toMessageRow(thread, message))
    },

    SaveZaiXianBZ(params, context) {
      const thread = params.OpenID
        ? (findOwnThread(params.OpenID, context) ?? refuse('会话不存在'))
        : beginThread(params, context)
      thread.messages.push({ author: context.user, sentAt: context.now, text: params.NeiRong, isRead: false })
    }
  }
})

function beginThread({ YiShengID, BingRenID }: Record<string, string>, context: Context): AdviceThread {
  const allThreads = adviceThreadsOf(context.hospital.world)
  const thread = {
    id: `BZ${allThreads.length + 1}`,
    askingDoctor: context.user,
    consultedDoctor:
      findAdvisers(context).find(({ staffNumber }) => staffNumber === YiShengID) ?? refuse('请选择医生'),
    patient: context.institution.findPatient(BingRenID),
    messages: []
  }
  allThreads.push(thread)
  return thread
}

const toSummary = (
  { id, askingDoctor, consultedDoctor, patient, messages }: AdviceThread,
  user: Staff
): HelpThreadSummary => ({
  openID: id,
  BingRenXM: patient?.name ?? null,
  XingBie: patient?.sex ?? null,
  BingQingMS: messages[0].text,
  YiShengXM: consultedDoctor.name,
  XiaJiYSXM: askingDoctor.name,
  lastMessageTime: timeText(messages.at(-1)!.sentAt).slice(5, 16),
  tipsNum: messages.filter(({ author, isRead }) => author !== user && !isRead).length
})

const toMessageRow = (
  { askingDoctor, consultedDoctor, patient }: AdviceThread,
  { author, sentAt, text }: AdviceThread['messages'][number]
): HelpThreadMessage => ({
  NeiRong: text,
  CaoZuoSJ: serverDate(sentAt),
  YiShengHFBZ: author === askingDoctor ? 1 : 0,
  YiShengID: consultedDoctor.staffNumber,
  YiShengXM: consultedDoctor.name,
  XiaJiYSID: askingDoctor.staffNumber,
  XiaJiYSXM: askingDoctor.name,
  XiaJiYYID: askingDoctor.hospitalId,
  BingRenID: patient?.id ?? null,
  BingRenXM: patient?.name ?? null,
  BingRenSJ: patient?.phone ?? null,
  ShenFenZH: patient?.identity ?? null
})

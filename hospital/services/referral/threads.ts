import type { PartnerDoctor, ThreadMessage, ThreadSummary } from '../../../src/script/rows/referral'
import { serverDate, timeText } from '../../dates'
import { plainHospital } from '../../institutions'
import { defineActions, refuse, type Context } from '../../service'
import { threads, type Thread } from '../../world/referral/threads'
import type { Staff } from '../../world/staff'

/** Doctors whom a user may ask: for community staff those of their hospital, for others those of another one. */
function advisers({ hospital, user }: Context) {
  const above = user.hospital === '0009' ? plainHospital : '0009'
  return hospital.world
    .institution(user.community ? user.hospital : above)
    .staff.filter(
      ({ category, title, department }) => category === '医生' && title !== '住院医师' && department.ward
    )
}

const ownThread = (id: string, { hospital, user }: Context) =>
  threads(hospital.world).find(thread => thread.id === id && [thread.asking, thread.consulted].includes(user))

export default defineActions({
  'API_BingRenYW.svc': {
    GetTaYuanYSXX: (_, context) =>
      advisers(context).map(({ number, name }): PartnerDoctor => ({ ZhiGongID: number, ZhiGongXM: name }))
  },

  'API_YiLianTGY.svc': {
    /** Threads that the user has begun or is asked in; the latest message comes first. */
    GetZaiXianBZList: ({ XiaJiYSID }, { hospital, user }) =>
      threads(hospital.world)
        .filter(thread => thread[XiaJiYSID ? 'asking' : 'consulted'] === user)
        .toSorted((a, b) => b.messages.at(-1)!.at.getTime() - a.messages.at(-1)!.at.getTime())
        .map(thread => summary(thread, user)),

    GetZaiXianBZ({ OpenID }, context) {
      const thread = ownThread(OpenID, context)
      if (!thread) return []
      for (const message of thread.messages) message.isRead ||= message.by !== context.user
      return thread.messages.map(message => messageRow(thread, message))
    },

    SaveZaiXianBZ(params, context) {
      const thread = params.OpenID
        ? (ownThread(params.OpenID, context) ?? refuse('会话不存在'))
        : begin(params, context)
      thread.messages.push({ by: context.user, at: context.now, text: params.NeiRong, isRead: false })
    }
  }
})

function begin({ YiShengID, BingRenID }: Record<string, string>, context: Context): Thread {
  const all = threads(context.hospital.world)
  const thread = {
    id: `BZ${all.length + 1}`,
    asking: context.user,
    consulted: advisers(context).find(({ number }) => number === YiShengID) ?? refuse('请选择医生'),
    patient: context.institution.inpatient(BingRenID),
    messages: []
  }
  all.push(thread)
  return thread
}

const summary = ({ id, asking, consulted, patient, messages }: Thread, user: Staff): ThreadSummary => ({
  openID: id,
  BingRenXM: patient?.name ?? null,
  XingBie: patient?.sex ?? null,
  BingQingMS: messages[0].text,
  YiShengXM: consulted.name,
  XiaJiYSXM: asking.name,
  lastMessageTime: timeText(messages.at(-1)!.at).slice(5, 16),
  tipsNum: messages.filter(({ by, isRead }) => by !== user && !isRead).length
})

const messageRow = (
  { asking, consulted, patient }: Thread,
  { by, at, text }: Thread['messages'][number]
): ThreadMessage => ({
  NeiRong: text,
  CaoZuoSJ: serverDate(at),
  YiShengHFBZ: by === asking ? 1 : 0,
  YiShengID: consulted.number,
  YiShengXM: consulted.name,
  XiaJiYSID: asking.number,
  XiaJiYSXM: asking.name,
  XiaJiYYID: asking.hospital,
  BingRenID: patient?.id ?? null,
  BingRenXM: patient?.name ?? null,
  BingRenSJ: patient?.phone ?? null,
  ShenFenZH: patient?.identity ?? null
})

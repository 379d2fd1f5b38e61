import type {
  ChatUser,
  ConsultationOpinion,
  ConsultationRecord,
  ConsultationRequest
} from '../../../src/script/rows/chat'
import { minuteText } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import {
  consultationFieldsOf,
  type ConsultationApplication,
  type Consultation
} from '../../world/chat/consultations'
import { chatStateOf } from '../../world/chat/chatState'
import { pictureAddressOf } from '../../world/settings'

const compareNewestFirst = (a: { time: Date }, b: { time: Date }) => b.time.getTime() - a.time.getTime()

const toConsultationRecord = (consultation: Consultation): ConsultationRecord => ({
  ...consultationFieldsOf(consultation),
  HuiZhenSQDID: consultation.id,
  HuiHuaID: consultation.discussionId,
  HuiZhenZT: String(consultation.stateCode),
  LaiYuanBZ: consultation.discussionId ? '0' : '1'
})

const consultationsWithUser = ({ institution, user }: Context) =>
  chatStateOf(institution).consultations.filter(({ opinions }) => opinions.has(user))

const findConsultationWithUser = (id: unknown, context: Context) =>
  consultationsWithUser(context).find(one => one.id === String(id)) ?? refuse('您不在该会诊中')

function findOngoingConsultation(id: unknown, context: Context) {
  const consultation = findConsultationWithUser(id, context)
  return consultation.stateCode ? refuse('该会诊已结束') : consultation
}

const findInvitedPerson = (staffNumber: string, { institution }: Context) =>
  institution.findPerson(staffNumber) ?? refuse('会诊医生不存在')

const applicationFieldNames = [
  'BingRenXM',
  'BingRenXB',
  'BingRenNL',
  'BingRenCH',
  'BingRenBAH',
  'BingRenRYRQ',
  'BingRenZYID',
  'BingQingZY',
  'LinChuangZD',
  'YaoQiuMD',
  'HuiZhenYQRQ'
] satisfies (keyof ConsultationApplication)[]

export default defineActions({
  'API_BingRenYW.svc': {
    GetHuiZhenXXList: ({ HuiZhenZT }, context) =>
      consultationsWithUser(context)
        .filter(({ stateCode: state }) => state === Number(HuiZhenZT))
        .sort(compareNewestFirst)
        .map(toConsultationRecord),

    GetYYHuiZhenSQD: ({ HuiZhenSQDID }, context) => [
      toConsultationRecord(findConsultationWithUser(HuiZhenSQDID, context))
    ],

    SaveYYHuiZhenSQD(params, context) {
      const { institution, user, now } = context
      const { consultations } = chatStateOf(institution)
      if (!params.BingRenZYID) return refuse('请选择患者')
      const invitedPeople = (params.HuiZhenRList as { YongHuGH: string }[]).map(member =>
        findInvitedPerson(member.YongHuGH, context)
      )
      consultations.push({
        id: String(consultations.length + 1),
        creator: user,
        time: now,
        application: Object.fromEntries(
          applicationFieldNames.map(field => [field, params[field]])
        ) as ConsultationApplication,
        discussionId: params.HuiHuaID,
        stateCode: 0,
        opinions: new Map([user, ...invitedPeople].map(person => [person, undefined]))
      })
      return [toConsultationRecord(consultations.at(-1)!)]
    },

    /** Saves an opinion or, with `HuiZhenZT`, ends the consultation. */
    UpdateHuiZhenXX({ HuiZhenSQDID, HuiZhenZT, HuiZhenYJ }, context) {
      const consultation = findOngoingConsultation(HuiZhenSQDID, context)
      if (!HuiZhenZT) consultation.opinions.set(context.user, { text: HuiZhenYJ, time: context.now })
      else if (consultation.creator === context.user) consultation.stateCode = Number(HuiZhenZT)
      else refuse('只有发起人可以结束会诊')
    },

    CancelHuiZhenXX({ HuiZhenSQDID }, context) {
      const { creator, opinions } = findOngoingConsultation(HuiZhenSQDID, context)
      if (creator === context.user) return refuse('发起人不能退出会诊')
      opinions.delete(context.user)
    },

    /** The list holds all members, but only the new ones have a `HuiZhenSQDID`. */
    SaveHuiZhenXX({ HuiZhenXXList }, context) {
      for (const { HuiZhenSQDID, YongHuGH } of HuiZhenXXList) {
        if (!HuiZhenSQDID) continue
        const { opinions } = findOngoingConsultation(HuiZhenSQDID, context)
        const person = findInvitedPerson(YongHuGH, context)
        opinions.set(person, opinions.get(person))
      }
    },

    GetHuiZhenJLList: ({ HuiZhenSQDID, YongHuGH }, context): ConsultationOpinion[] =>
      [...findConsultationWithUser(HuiZhenSQDID, context).opinions]
        .filter(([person]) => !YongHuGH || person.staffNumber === YongHuGH)
        .map(([person, opinion]) => ({
          YongHuXM: person.name,
          JiLuSJ: opinion ? minuteText(opinion.time) : null,
          HuiZhenYJ: opinion?.text ?? null
        }))
  },

  'API_GongYongYW.svc': {
    GetRongYunUserInfo: ({ YongHuIDList }, { institution, addressOf }): ChatUser[] =>
      String(YongHuIDList)
        .split('|')
        .flatMap(id => institution.staff.filter(person => person.id === id))
        .map(person => ({
          ZhiGongGH: person.staffNumber,
          YongHuID: person.userId,
          YongHuMing: person.name,
          YongHuTX: pictureAddressOf(person, addressOf),
          ShouJiHao: person.phone
        })),

    GetHuiZhenList: ({ JieShouZT }, { institution, user }): ConsultationRequest[] =>
      chatStateOf(institution)
        .invitations.filter(({ creator, invitedDoctors }) =>
          JieShouZT ? invitedDoctors.includes(user) : creator === user
        )
        .sort(compareNewestFirst)
        .map(invitation => ({
          ...consultationFieldsOf(invitation),
          HuiZhenID: invitation.id,
          BiaoTi: `患者${invitation.application.BingRenXM}的会诊申请单`,
          JieShouRID: invitation.acceptedBy?.userId ?? null,
          JieShouRen: invitation.acceptedBy?.name ?? null
        })),

    UpdateHuiZhenDan({ HuiZhenID }, { institution, user }) {
      const invitation = chatStateOf(institution).invitations.find(({ id }) => id === HuiZhenID)
      if (!invitation?.invitedDoctors.includes(user)) return refuse('会诊申请不存在')
      if (invitation.acceptedBy) return refuse('该会诊申请已被接收')
      invitation.acceptedBy = user
    }
  }
})

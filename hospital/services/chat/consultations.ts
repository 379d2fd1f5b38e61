import type {
  ChatUser,
  ConsultationOpinion,
  ConsultationRecord,
  ConsultationRequest
} from '../../../src/script/rows/chat'
import { minuteText } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import { requestFields, type Application, type Consultation } from '../../world/chat/consultations'
import { talkOf } from '../../world/chat/talk'
import { pictureOf } from '../../world/settings'

const newestFirst = (a: { time: Date }, b: { time: Date }) => b.time.getTime() - a.time.getTime()

const record = (consultation: Consultation): ConsultationRecord => ({
  ...requestFields(consultation),
  HuiZhenSQDID: consultation.id,
  HuiHuaID: consultation.discussion,
  HuiZhenZT: String(consultation.state),
  LaiYuanBZ: consultation.discussion ? '0' : '1'
})

const ownConsultations = ({ institution, user }: Context) =>
  talkOf(institution).consultations.filter(({ opinions }) => opinions.has(user))

const ownConsultation = (id: unknown, context: Context) =>
  ownConsultations(context).find(one => one.id === String(id)) ?? refuse('您不在该会诊中')

function ongoing(id: unknown, context: Context) {
  const consultation = ownConsultation(id, context)
  return consultation.state ? refuse('该会诊已结束') : consultation
}

const doctor = (number: string, { institution }: Context) =>
  institution.person(number) ?? refuse('会诊医生不存在')

const applicationFields = [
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
] satisfies (keyof Application)[]

export default defineActions({
  'API_BingRenYW.svc': {
    GetHuiZhenXXList: ({ HuiZhenZT }, context) =>
      ownConsultations(context)
        .filter(({ state }) => state === Number(HuiZhenZT))
        .sort(newestFirst)
        .map(record),

    GetYYHuiZhenSQD: ({ HuiZhenSQDID }, context) => [record(ownConsultation(HuiZhenSQDID, context))],

    SaveYYHuiZhenSQD(params, context) {
      const { institution, user, now } = context
      const { consultations } = talkOf(institution)
      if (!params.BingRenZYID) return refuse('请选择患者')
      const invited = (params.HuiZhenRList as { YongHuGH: string }[]).map(one =>
        doctor(one.YongHuGH, context)
      )
      consultations.push({
        id: String(consultations.length + 1),
        creator: user,
        time: now,
        application: Object.fromEntries(
          applicationFields.map(field => [field, params[field]])
        ) as Application,
        discussion: params.HuiHuaID,
        state: 0,
        opinions: new Map([user, ...invited].map(person => [person, undefined]))
      })
      return [record(consultations.at(-1)!)]
    },

    /** Saves an opinion or, with `HuiZhenZT`, ends the consultation. */
    UpdateHuiZhenXX({ HuiZhenSQDID, HuiZhenZT, HuiZhenYJ }, context) {
      const consultation = ongoing(HuiZhenSQDID, context)
      if (!HuiZhenZT) consultation.opinions.set(context.user, { text: HuiZhenYJ, time: context.now })
      else if (consultation.creator === context.user) consultation.state = Number(HuiZhenZT)
      else refuse('只有发起人可以结束会诊')
    },

    CancelHuiZhenXX({ HuiZhenSQDID }, context) {
      const { creator, opinions } = ongoing(HuiZhenSQDID, context)
      if (creator === context.user) return refuse('发起人不能退出会诊')
      opinions.delete(context.user)
    },

    /** The list holds all members, but only the new ones have a `HuiZhenSQDID`. */
    SaveHuiZhenXX({ HuiZhenXXList }, context) {
      for (const { HuiZhenSQDID, YongHuGH } of HuiZhenXXList) {
        if (!HuiZhenSQDID) continue
        const { opinions } = ongoing(HuiZhenSQDID, context)
        const person = doctor(YongHuGH, context)
        opinions.set(person, opinions.get(person))
      }
    },

    GetHuiZhenJLList: ({ HuiZhenSQDID, YongHuGH }, context): ConsultationOpinion[] =>
      [...ownConsultation(HuiZhenSQDID, context).opinions]
        .filter(([person]) => !YongHuGH || person.number === YongHuGH)
        .map(([person, opinion]) => ({
          YongHuXM: person.name,
          JiLuSJ: opinion ? minuteText(opinion.time) : null,
          HuiZhenYJ: opinion?.text ?? null
        }))
  },

  'API_GongYongYW.svc': {
    GetRongYunUserInfo: ({ YongHuIDList }, { institution, address }): ChatUser[] =>
      String(YongHuIDList)
        .split('|')
        .flatMap(id => institution.staff.filter(person => person.id === id))
        .map(person => ({
          ZhiGongGH: person.number,
          YongHuID: person.userId,
          YongHuMing: person.name,
          YongHuTX: pictureOf(person, address),
          ShouJiHao: person.phone
        })),

    GetHuiZhenList: ({ JieShouZT }, { institution, user }): ConsultationRequest[] =>
      talkOf(institution)
        .requests.filter(({ creator, invited }) => (JieShouZT ? invited.includes(user) : creator === user))
        .sort(newestFirst)
        .map(request => ({
          ...requestFields(request),
          HuiZhenID: request.id,
          BiaoTi: `患者${request.application.BingRenXM}的会诊申请单`,
          JieShouRID: request.receiver?.userId ?? null,
          JieShouRen: request.receiver?.name ?? null
        })),

    UpdateHuiZhenDan({ HuiZhenID }, { institution, user }) {
      const request = talkOf(institution).requests.find(({ id }) => id === HuiZhenID)
      if (!request?.invited.includes(user)) return refuse('会诊申请不存在')
      if (request.receiver) return refuse('该会诊申请已被接收')
      request.receiver = user
    }
  }
})

import type { MailContent, MailListRow } from '../../src/script/rows/mail'
import { payrollPassword } from '../accounts'
import { minuteText } from '../dates'
import { defineActions, refuse, type Context } from '../service'
import { containersOf } from '../world/containers'
import { deliver, mailOf, type Mail } from '../world/mail/mailbox'
import { attachFile } from '../world/papers'

const names = ({ to }: Mail) => to.map(person => person.name).join(',')
const sentAt = ({ time }: Mail) => minuteText(time)
const ending = (name: string) => name.split('.').at(-1)

export default defineActions({
  'API_BingRenYW.svc': {
    GetYouJianList: ({ YouJianLX, YeMa, DanYeHS }, { institution, user }): MailListRow[] =>
      mailOf(institution, user)
        .filter(({ box }) => box === YouJianLX)
        .sort((a, b) => b.time.getTime() - a.time.getTime())
        .slice((YeMa - 1) * DanYeHS, YeMa * DanYeHS)
        .map(mail => ({
          YouJianID: mail.id,
          FaJianRen: mail.from.name,
          ShouJianRen: names(mail),
          FaSongSJ: sentAt(mail),
          YouJianZT: mail.subject,
          YouWuFJ: mail.files ? 1 : 0,
          ShiFouGZ: mail.isPayroll ? 'secret' : ''
        })),

    GetYouJianNR: ({ YouJianID }, context): MailContent[] =>
      mailOf(context.institution, context.user)
        .filter(({ id }) => id === String(YouJianID))
        .map(mail => ({
          FaJianRenXM: mail.from.name,
          ShouJianRXM: names(mail),
          YouJianZT: mail.subject,
          FaSongSJ: sentAt(mail),
          YouJianNR: mail.body,
          YouJianNRFJList: mail.files && attachments(mail, context)
        })),

    GetYouXiangMM: ({ MiMa }) => ({ ZhuangTai: MiMa === payrollPassword ? '0' : '1' }),

    SendYouJianWithFJ({ ShouJianRID, ZhuTi, NeiRong, FuJianID }, { hospital, institution, user, now }) {
      const numbers = new Set(String(ShouJianRID).split(','))
      const to = [...numbers].map(number => institution.person(number) ?? refuse('收件人不存在'))
      const pictures = containersOf(hospital).get(String(FuJianID))?.pictures ?? []
      const files = pictures.length
        ? Object.fromEntries(pictures.map((path, index) => [`图片${index + 1}.${ending(path)}`, path]))
        : undefined
      const mail = { from: user, to, time: now, subject: ZhuTi, body: NeiRong, files }
      deliver(institution, user, 'fj', mail)
      for (const person of to) {
        const extra = { 新消息模块: '新邮件推送', 邮件ID: deliver(institution, person, 'sj', mail) }
        hospital.pushes.send(person.id, { title: '新邮件', text: `${user.name}：${ZhuTi}`, extra })
      }
    }
  }
})

const attachments = ({ id, files = {} }: Mail, context: Context) =>
  Object.entries(files).map(([FuJianMC, file], index) => {
    if (typeof file === 'string') return { FuJianMC, FuJianDZ: context.address(file), FuJianURL: file }
    const FuJianURL = `mail/m${id}f${index + 1}.${ending(FuJianMC)}`
    const path = `${context.institution.id}/${FuJianURL}`
    return { FuJianMC, FuJianDZ: attachFile(context, path, file), FuJianURL }
  })

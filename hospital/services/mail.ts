import type { MailContent, MailListRow } from '../../src/script/rows/mail'
import { payrollPassword } from '../accounts'
import { minuteText } from '../dates'
import { defineActions, refuse, type Context } from '../service'
import { attachmentsOf } from '../world/attachments'
import { deliverMail, mailsOf, type Mail } from '../world/mail/mailbox'
import { createPaperFile } from '../world/papers'

const recipientNamesOf = ({ recipients }: Mail) => recipients.map(person => person.name).join(',')
const sentTimeText = ({ time }: Mail) => minuteText(time)
const extensionOf = (fileName: string) => fileName.split('.').at(-1)

export default defineActions({
  'API_BingRenYW.svc': {
    GetYouJianList: ({ YouJianLX, YeMa, DanYeHS }, { institution, user }): MailListRow[] =>
      mailsOf(institution, user)
        .filter(({ box }) => box === YouJianLX)
        .sort((a, b) => b.time.getTime() - a.time.getTime())
        .slice((YeMa - 1) * DanYeHS, YeMa * DanYeHS)
        .map(mail => ({
          YouJianID: mail.id,
          FaJianRen: mail.sender.name,
          ShouJianRen: recipientNamesOf(mail),
          FaSongSJ: sentTimeText(mail),
          YouJianZT: mail.subject,
          YouWuFJ: mail.files ? 1 : 0,
          ShiFouGZ: mail.isPayroll ? 'secret' : ''
        })),

    GetYouJianNR: ({ YouJianID }, context): MailContent[] =>
      mailsOf(context.institution, context.user)
        .filter(({ id }) => id === String(YouJianID))
        .map(mail => ({
          FaJianRenXM: mail.sender.name,
          ShouJianRXM: recipientNamesOf(mail),
          YouJianZT: mail.subject,
          FaSongSJ: sentTimeText(mail),
          YouJianNR: mail.body,
          YouJianNRFJList: mail.files && toAttachmentRows(mail, context)
        })),

    GetYouXiangMM: ({ MiMa }) => ({ ZhuangTai: MiMa === payrollPassword ? '0' : '1' }),

    SendYouJianWithFJ({ ShouJianRID, ZhuTi, NeiRong, FuJianID }, { hospital, institution, user, now }) {
      const recipientNumbers = new Set(String(ShouJianRID).split(','))
      const recipients = [...recipientNumbers].map(
        number => institution.findPerson(number) ?? refuse('收件人不存在')
      )
      const picturePaths = attachmentsOf(hospital).get(String(FuJianID))?.picturePaths ?? []
      const files = picturePaths.length
        ? Object.fromEntries(
            picturePaths.map((path, index) => [`图片${index + 1}.${extensionOf(path)}`, path])
          )
        : undefined
      const mail = { sender: user, recipients, time: now, subject: ZhuTi, body: NeiRong, files }
      deliverMail(institution, user, 'fj', mail)
      for (const person of recipients) {
        const extra = { 新消息模块: '新邮件推送', 邮件ID: deliverMail(institution, person, 'sj', mail) }
        hospital.pushes.send(person.id, { title: '新邮件', text: `${user.name}：${ZhuTi}`, extra })
      }
    }
  }
})

const toAttachmentRows = ({ id, files = {} }: Mail, context: Context) =>
  Object.entries(files).map(([FuJianMC, file], index) => {
    if (typeof file === 'string') return { FuJianMC, FuJianDZ: context.addressOf(file), FuJianURL: file }
    const FuJianURL = `mail/m${id}f${index + 1}.${extensionOf(FuJianMC)}`
    const path = `${context.institution.id}/${FuJianURL}`
    return { FuJianMC, FuJianDZ: createPaperFile(context, path, file), FuJianURL }
  })

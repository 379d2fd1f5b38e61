import type { Service } from '@/script/api'
import { equals, type ServiceValue } from '@/script/serviceValue'
import { M_alert } from '@/script/messages'
import type { MailListRow } from '@/script/rows/mail'
import { session } from '@/script/session'
import { prompt } from '@/shell/dialogs'
import { storage } from '@/shell/storage'
import { unusedWindowName, openWindow } from '@/shell/windows'

/** Opens a new mail without attachments; a half-written one stays open. The user can't change a given `recipient`. */
export function writeMail(recipient?: { EmailReviceId: ServiceValue; EmailReviceName: ServiceValue }): void {
  storage.set('YouJianFJID', '')
  openWindow({
    name: unusedWindowName('EmailSend_win'),
    page: 'html/Email/EmailSend_win',
    pageParam: recipient
  })
}

/** Opens a mail; a payroll statement only once the service has accepted its password. */
export async function openEmail(service: Service, { YouJianID, ShiFouGZ }: MailListRow): Promise<void> {
  if (equals(ShiFouGZ, 'secret') && !(await askPayrollPassword(service))) return
  openWindow({ page: 'html/Email/EmailDetial_win', pageParam: { emailId: YouJianID } })
}

async function askPayrollPassword({ post }: Service): Promise<boolean> {
  const passwordReply = await prompt({
    title: '请输入工资密码：',
    type: 'password',
    buttons: ['确定', '取消']
  })
  if (passwordReply.buttonIndex !== 0) return false
  const params = { ZhiGongGH: session('ZhiGongID'), MiMa: passwordReply.text }
  const answer = await post<{ ZhuangTai?: ServiceValue } | null>('GetYouXiangMM', params, {
    progress: 'modal'
  })
  if (answer === undefined) return false
  const isCorrect = !equals(answer?.ZhuangTai, '', 1)
  if (!isCorrect) void M_alert('密码错误！')
  return isCorrect
}

/** A push does not say whether its mail is a payroll statement: only the row in the inbox does. */
export async function openPushedMail(service: Service, id: ServiceValue): Promise<void> {
  const params = { ZhiGongID: session('ZhiGongID'), YouJianLX: 'sj', YeMa: 1, DanYeHS: 100 }
  const newestMails = await service.postList<MailListRow>('GetYouJianList', params)
  if (!newestMails) return
  const row = newestMails.find(({ YouJianID }) => equals(YouJianID, id))
  await (row ? openEmail(service, row) : M_alert('收件箱中没有这封邮件'))
}

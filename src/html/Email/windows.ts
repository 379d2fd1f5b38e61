import { getHeader_h } from '@/kit/header/header'
import { writeMail } from '@/kit/mail/mail'
import type { WindowDescription } from '@/kit/windows/defineWindow'
import { useService } from '@/script/api'
import { isParameterOff } from '@/script/parameters'
import type { MailFolder } from '@/script/rows/mail'

const folderByTitle: Record<string, MailFolder> = { 收件箱: 'sj', 发件箱: 'fj', 草稿箱: 'cg', 回收箱: 'sc' }

export default {
  'html/Email/EmailContainer': () => ({
    title: '我的邮件',
    right: isParameterOff('邮件发送') ? undefined : { image: 'icon-edit', click: () => writeMail() },
    frame: 'EmailController',
    pageParam: { headerHeight: getHeader_h() },
    // The frame is only as high as its tabs, otherwise it would cover the mails.
    rect: { y: getHeader_h(), h: 46 }
  }),
  'html/Email/EmailListContainer': ({ emailType }) => {
    useService().moduleClickedLog(emailType)
    return { title: emailType, frame: 'EmailList', pageParam: { type: folderByTitle[emailType] ?? 'sj' } }
  },
  'html/Email/EmailDetial_win': ({ emailId }) => ({
    title: '邮件详情',
    frame: 'EmailDetial_frm',
    pageParam: { ID: emailId },
    allowEdit: true
  }),
  'html/Email/EmailSend_win': () => {
    useService().moduleClickedLog('发送邮件')
    return {
      title: '写邮件',
      right: { text: '发送', click: page => page.send('EmailSend') },
      frame: 'EmailSend_frm'
    }
  },
  'html/Email/EmailFuJianChooseContainer': ({ frameName, data }) => ({
    frame: frameName,
    pageParam: { data }
  })
} satisfies Record<string, WindowDescription>

import { test } from 'vitest'
import { accounts, startApp } from '../../../test/app'
import { answerMessage, fill, isOnTop, pressBack, tap } from '../../../test/screen'

test('a mail that was begun is given up only on purpose', async () => {
  const { signIn, open } = await startApp()
  await signIn(accounts.wardDoctor)
  open('html/Email/EmailSend_win')
  await fill('请输入内容', '三床换药')
  pressBack()
  await answerMessage('邮件尚未发送', '取消')
  await isOnTop('EmailSend_win')
  await tap('返回')
  await answerMessage('邮件尚未发送')
  await isOnTop('root')
})

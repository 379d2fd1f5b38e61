import { test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { accounts, startApp } from '../../../test/app'
import { answerMessage, fill, isOnTop, pressBack, tap } from '../../../test/screen'

test('leaving a half-written mail has to be confirmed', async () => {
  const { signIn, open } = await startApp()
  await signIn(accounts.wardDoctor)
  open('html/Email/EmailSend_win')
  // Before the first tap, the back key would leave the app.
  await screen.getByPlaceholder('请输入内容').click()
  await fill('请输入内容', '三床换药')
  pressBack()
  await answerMessage('邮件尚未发送', '取消')
  await isOnTop('EmailSend_win')
  await tap('返回')
  await answerMessage('邮件尚未发送')
  await isOnTop('root')
})

import { test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { accounts, startApp } from '../../../test/app'
import { answerMessage, fill, isOnTop, pressBack, tap } from '../../../test/screen'

test('a mail that was begun is given up only on purpose', async () => {
  const { signIn, open } = await startApp()
  await signIn(accounts.wardDoctor)
  open('html/Email/EmailSend_win')
  // The back key stays in the app from the first tap on.
  await screen.getByPlaceholder('请输入内容').click()
  await fill('请输入内容', '三床换药')
  pressBack()
  await answerMessage('邮件尚未发送', '取消')
  await isOnTop('EmailSend_win')
  await tap('返回')
  await answerMessage('邮件尚未发送')
  await isOnTop('root')
})

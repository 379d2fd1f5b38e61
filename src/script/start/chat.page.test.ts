import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { chat } from '@/shell/chat'
import { queueMessage, createMessage, readUnsentMessages } from '@/shell/chatOutbox'
import type { ChatMessage } from '@/shell/chatTypes'
import { dialogs } from '@/shell/dialogs'
import { onEvent, sendEvent } from '@/shell/events'
import { files } from '@/shell/files'
import { push } from '@/shell/push'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { closeWindowsAbove } from '@/shell/windows'
import { accounts, startApp } from '../../../test/app'
import { answerMessage, tab } from '../../../test/screen'
import { appService } from '../api'
import { settings } from '../settings'
import { rongCloud } from './chat'

const { hospital, signIn, start } = await startApp()

test('a received message reaches the open conversation, then the lists, once each', async () => {
  await signIn(accounts.wardDoctor)
  const myChatId = `${storage.get('HospitalID')}_${storage.get('ZhiGongID')}`
  const events: string[] = []
  onEvent('addMessage', ({ message, position, isMe }) =>
    events.push(`${message.content} ${position} ${isMe}`)
  )
  onEvent('addLiaoTianLBEvent', ({ message }) => events.push(`list ${message.content}`))

  rongCloud()
  rongCloud()
  await expect.poll(chat.getConnectionStatus).toBe('CONNECTED')
  storage.set('当前会话ID', '0009_1001')
  await hospital.chat(myChatId, { targetId: '0009_1001', content: '化验出来了' })
  await hospital.chat(myChatId, { targetId: '0009_1002', content: '收到' })
  await expect.poll(() => events).toEqual(['化验出来了 Left false', 'list 化验出来了', 'list 收到'])

  chat.logout()
  await expect.poll(() => hospital.chat(myChatId, { targetId: '0009_1001', content: '还在吗' })).toBe(0)
})

test('a chat connection that no longer answers is replaced', async () => {
  rongCloud()
  await expect.poll(chat.getConnectionStatus).toBe('CONNECTED')
  const sendSpy = vi.spyOn(WebSocket.prototype, 'send').mockImplementationOnce(() => {})
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const unansweredRequest = chat.getTotalUnreadCount()
  vi.advanceTimersByTime(15_000)
  vi.useRealTimers()
  expect((await unansweredRequest).code).toBeTruthy()
  expect((await chat.getTotalUnreadCount()).code).toBeUndefined()
  expect(sendSpy.mock.contexts.at(-1)).not.toBe(sendSpy.mock.contexts[0])
  sendSpy.mockRestore()
  chat.logout()
})

test('after signing in again, pictures are sent over the existing connection', async () => {
  rongCloud()
  await expect.poll(chat.getConnectionStatus).toBe('CONNECTED')
  await hospital.endTokens()
  await signIn(accounts.wardDoctor)
  rongCloud()
  await files.write('image/a.png', new Blob(['picture']))
  const picture = { imageUrl: files.toLocalPath('image/a.png') }
  const target = { conversationType: 'PRIVATE', targetId: '0020_1001' } as const
  const { result } = await chat.send(createMessage(target, '0020_1003', 'RC:ImgMsg', picture))
  expect(result?.content.imageUrl).toMatch(/^http/)
  chat.logout()
})

test('idle connections send something every half minute and on resume, so that a dead one is noticed', async () => {
  const sendSpy = vi.spyOn(WebSocket.prototype, 'send')
  const countSent = (word: string) =>
    sendSpy.mock.calls.filter(([text]) => String(text).includes(word)).length
  vi.useFakeTimers({ toFake: ['setInterval'] })
  rongCloud()
  push.init(settings.socketAddress)
  await expect.poll(() => [chat.getConnectionStatus(), countSent('register')]).toEqual(['CONNECTED', 1])
  vi.advanceTimersByTime(30_000)
  vi.useRealTimers()
  sendEvent('resume')
  await expect.poll(() => [countSent('unread'), countSent('register')]).toEqual([2, 3])
  sendSpy.mockRestore()
  chat.logout()
})

const countTokenRequests = async () => (await hospital.calls('GetRongYunToken')).length

test('a missing or invalid chat token is replaced, but never by that of an earlier user', async () => {
  for (const token of ['', 'invalid']) {
    await signIn(accounts.wardDoctor)
    storage.set('RongYunToken', token)
    rongCloud()
    await expect.poll(chat.getConnectionStatus).toBe('CONNECTED')
    chat.logout()
  }

  await signIn(accounts.wardDoctor)
  storage.set('RongYunToken', '')
  await hospital.hold('GetRongYunToken', 1)
  const previousCount = await countTokenRequests()
  rongCloud()
  await expect.poll(countTokenRequests).toBe(previousCount + 1)
  await signIn(accounts.clinicDoctor)
  const ownToken = storage.get('RongYunToken')
  await hospital.release('GetRongYunToken', 0)
  // When this request is answered, the late answer has arrived, too.
  await appService.post('GetTongXunLu')
  expect(storage.get('RongYunToken')).toBe(ownToken)
})

test('a hospital without chat is asked for a token only once, and no message says so', async () => {
  await signIn(accounts.wardDoctor)
  await hospital.fail('GetRongYunToken', { refuse: '未开通聊天' }, 2)
  const previousCount = await countTokenRequests()
  for (const token of ['invalid', '']) {
    storage.set('RongYunToken', token)
    rongCloud()
    await expect.poll(countTokenRequests).toBe(previousCount + 1)
    await appService.post('GetTongXunLu')
  }
  expect(await countTokenRequests()).toBe(previousCount + 1)
  expect(chat.getConnectionStatus()).toBe('TOKEN_INCORRECT')
  expect(dialogs).toEqual([])
})

test('after the start and the unlocking, one alert names the receivers of unsent messages', async () => {
  const failToSend = (message: ChatMessage) =>
    new Promise<void>(failed =>
      queueMessage(
        message,
        ({ sentStatus }) => sentStatus === 'FAILED' && failed(),
        async () => ({ code: 1 })
      )
    )
  storage.set('LoginedAppVersion', system.appVersion)
  await signIn(accounts.wardDoctor)
  for (const receiver of ['顾明哲', '患者周建国', '顾明哲'])
    await failToSend(
      createMessage({ conversationType: 'PRIVATE', targetId: receiver, receiver }, 'me', 'RC:TxtMsg', {})
    )

  preferences.set('PatternLock', 'set')
  start()
  await expect.element(screen.getByText(/手势/).first()).toBeVisible()
  expect(dialogs).toEqual([])
  closeWindowsAbove('root')
  await answerMessage('发给顾明哲、患者周建国的消息可能没有发出')
  preferences.remove('PatternLock')

  await failToSend(readUnsentMessages()[1])
  await hospital.endTokens()
  start()
  await expect.element(screen.getByPlaceholder('请输入手机号')).toBeVisible()
  expect(dialogs).toEqual([])
  await signIn(accounts.wardDoctor)
  start()
  await answerMessage('发给患者周建国的消息可能没有发出')
  start()
  await expect.element(tab('我的')).toBeVisible()
  expect(dialogs).toEqual([])

  await failToSend(readUnsentMessages()[0])
  await hospital.fail('ExistDengLuZT', { cut: true })
  start()
  await answerMessage('发给顾明哲的消息可能没有发出')
})

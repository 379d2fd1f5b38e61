import { expect, test, vi } from 'vitest'
import { chat } from '@/shell/chat'
import { onEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { accounts, startApp } from '../../../test/app'
import { rongCloud } from './chat'

const { hospital, signIn } = await startApp()

test('a received message reaches the open conversation, then the lists, once each', async () => {
  await signIn(accounts.wardDoctor)
  const me = `${storage.get('HospitalID')}_${storage.get('ZhiGongID')}`
  const heard: string[] = []
  onEvent('addMessage', ({ message, position, isMe }) => heard.push(`${message.content} ${position} ${isMe}`))
  onEvent('addLiaoTianLBEvent', ({ message }) => heard.push(`list ${message.content}`))

  rongCloud()
  rongCloud()
  await expect.poll(chat.getConnectionStatus).toBe('CONNECTED')
  storage.set('当前会话ID', '0009_1001')
  await hospital.chat(me, { targetId: '0009_1001', content: '化验出来了' })
  await hospital.chat(me, { targetId: '0009_1002', content: '收到' })
  await expect.poll(() => heard).toEqual(['化验出来了 Left false', 'list 化验出来了', 'list 收到'])

  chat.logout()
  await expect.poll(() => hospital.chat(me, { targetId: '0009_1001', content: '还在吗' })).toBe(0)
})

test('a line that has gone silent is made anew', async () => {
  rongCloud()
  await expect.poll(chat.getConnectionStatus).toBe('CONNECTED')
  const swallowed = vi.spyOn(WebSocket.prototype, 'send').mockImplementationOnce(() => {})
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const unanswered = chat.getTotalUnreadCount()
  vi.advanceTimersByTime(15_000)
  vi.useRealTimers()
  expect((await unanswered).code).toBeTruthy()
  expect((await chat.getTotalUnreadCount()).code).toBeUndefined()
  expect(swallowed.mock.contexts.at(-1)).not.toBe(swallowed.mock.contexts[0])
  swallowed.mockRestore()
  chat.logout()
})

test('an invented token gets no connection', async () => {
  storage.set('RongYunToken', 'invented')
  rongCloud()
  await expect.poll(chat.getConnectionStatus).toBe('TOKEN_INCORRECT')
})

import { expect, test } from 'vitest'
import type { ChatMessage, MessageContent } from '@/shell/chatTypes'
import { messageToLine, noticeText, withMessages } from './lines'

const message = (objectName: string, content: MessageContent, more?: Partial<ChatMessage>): ChatMessage => ({
  conversationType: 'DISCUSSION',
  targetId: 'D1',
  messageId: 1,
  messageUId: 'a',
  messageDirection: 'RECEIVE',
  senderUserId: '0020_1001',
  sentTime: 1,
  objectName,
  content,
  ...more
})

test.each([
  [1, '1″', 50],
  [60, '60″', 522],
  [61, '1′1″', 150],
  [125, '2′5″', 150]
])('a voice of %i s reads %s and is %i px wide', (duration, label, width) => {
  expect(messageToLine(message('RC:VcMsg', { duration }))).toMatchObject({ label, width })
})

test('a card with a broken extra is left out; one without any has no type', () => {
  const card = (extra: string) =>
    message('RC:ImgTextMsg', { extra, description: '字'.repeat(45) }, { messageUId: extra })
  const lines = withMessages([], [card('null'), card('{"type'), card('{"type":"会诊"}')])
  expect(lines).toMatchObject([{ extra: {}, description: '字'.repeat(44) }, { extra: { type: '会诊' } }])
})

test('each message appears once in the order of time, those that the service does not have last', () => {
  const text = (messageUId: string, sentTime: number, sentStatus?: 'SENDING' | 'FAILED') =>
    message('RC:TxtMsg', {}, { messageUId, sentTime, sentStatus })
  const order = (lines: ReturnType<typeof withMessages>) =>
    lines.map(line => line.message.messageUId).join('')
  const live = withMessages([], [text('x', 9, 'FAILED'), text('c', 30), text('d', 5, 'SENDING')])
  const loaded = withMessages(live, [text('c', 30), text('b', 20), text('a', 10)])
  expect(order(loaded)).toBe('abcxd')
  expect(order(withMessages(loaded, [text('e', 50), text('d', 40), text('d', 5, 'SENDING')]))).toBe('abcdex')
})

test.each([
  [1, 'b,c', '‘A’邀请‘B、C’加入了讨论组'],
  [2, '', '‘A’退出了讨论组'],
  [3, '周会', '修改讨论组名为 ‘周会’']
])('a notice of type %i', (type, extension, text) => {
  expect(noticeText({ type, extension, operator: 'a' }, id => id.toUpperCase())).toBe(text)
})

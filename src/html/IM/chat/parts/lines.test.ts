import { expect, test } from 'vitest'
import type { ChatMessage, MessageContent } from '@/shell/chatTypes'
import { messageToLine, noticeText, withMessages } from './lines'

const createMessage = (
  objectName: string,
  content: MessageContent,
  otherFields?: Partial<ChatMessage>
): ChatMessage => ({
  conversationType: 'DISCUSSION',
  targetId: 'D1',
  messageId: 1,
  messageUId: 'a',
  messageDirection: 'RECEIVE',
  senderUserId: '0020_1001',
  sentTime: 1,
  objectName,
  content,
  ...otherFields
})

test.each([
  [1, '1″', 50],
  [60, '60″', 522],
  [61, '1′1″', 150],
  [125, '2′5″', 150]
])('a voice of %i s reads %s and is %i px wide', (duration, label, width) => {
  expect(messageToLine(createMessage('RC:VcMsg', { duration }))).toMatchObject({ label, width })
})

test('a card with a broken extra is left out; one without any has no type', () => {
  const createCard = (extra: string) =>
    createMessage('RC:ImgTextMsg', { extra, description: '字'.repeat(45) }, { messageUId: extra })
  const lines = withMessages([], [createCard('null'), createCard('{"type'), createCard('{"type":"会诊"}')])
  expect(lines).toMatchObject([{ extra: {}, description: '字'.repeat(44) }, { extra: { type: '会诊' } }])
})

test('each message appears once in the order of time, those that the service does not have last', () => {
  const createText = (messageUId: string, sentTime: number, sentStatus?: 'SENDING' | 'FAILED') =>
    createMessage('RC:TxtMsg', {}, { messageUId, sentTime, sentStatus })
  const joinIds = (lines: ReturnType<typeof withMessages>) =>
    lines.map(line => line.message.messageUId).join('')
  const liveLines = withMessages(
    [],
    [createText('x', 9, 'FAILED'), createText('c', 30), createText('d', 5, 'SENDING')]
  )
  const loadedLines = withMessages(liveLines, [createText('c', 30), createText('b', 20), createText('a', 10)])
  expect(joinIds(loadedLines)).toBe('abcxd')
  expect(
    joinIds(
      withMessages(loadedLines, [createText('e', 50), createText('d', 40), createText('d', 5, 'SENDING')])
    )
  ).toBe('abcdex')
})

test.each([
  [1, 'b,c', '‘A’邀请‘B、C’加入了讨论组'],
  [2, '', '‘A’退出了讨论组'],
  [3, '周会', '修改讨论组名为 ‘周会’']
])('a notice of type %i', (type, extension, text) => {
  expect(noticeText({ type, extension, operator: 'a' }, id => id.toUpperCase())).toBe(text)
})

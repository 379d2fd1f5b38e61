import { expect, test } from 'vitest'
import type { Conversation } from '@/shell/chatTypes'
import { toConversationRow } from './rows'

const now = new Date(2026, 2, 5, 12)
const extra = JSON.stringify({ userName: '收信人', sendName: '发信人' })
const createRow = (fields: Partial<Conversation>) =>
  toConversationRow(
    {
      conversationType: 'PRIVATE',
      targetId: 'other',
      senderUserId: 'me',
      latestMessage: { extra },
      ...fields
    } as Conversation,
    now
  )

test.each([
  ['2026-03-05T09:05', '09:05'],
  ['2026-03-02T09:05', '03/02'],
  ['2026-02-05T09:05', '02月'],
  ['2025-03-05T09:05', '']
])('a message of %s shows "%s"', (time, text) => {
  expect(createRow({ sentTime: new Date(time).getTime() }).lastMessageTime).toBe(text)
})

test.each<[Partial<Conversation>, string]>([
  [{}, '收信人'],
  [{ senderUserId: 'other' }, '发信人'],
  [{ latestMessage: { extra: 'no JSON' } }, ''],
  [{ conversationType: 'DISCUSSION', conversationTitle: '周会', latestMessage: { extra: 'no JSON' } }, '周会']
])('%j is called "%s"', (fields, name) => {
  expect(createRow(fields).userName).toBe(name)
})

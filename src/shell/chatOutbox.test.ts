import { expect, test } from 'vitest'
import { waitForPendingMessages, queueMessage, createMessage } from './chatOutbox'
import type { ChatTarget } from './chatTypes'
import { storage } from './storage'

test('a message that was being sent when another user signed in delays no later one', async () => {
  const target: ChatTarget = { conversationType: 'CLINIC', targetId: '1' }
  const pictureMessage = createMessage(target, 'doctor', 'RC:ImgMsg', {
    imageUrl: 'https://example.org/a.jpg'
  })
  await new Promise<void>(begin => {
    const never = new Promise<never>(() => {})
    queueMessage(
      pictureMessage,
      () => {},
      () => (begin(), never)
    )
  })
  storage.remove('chatOutbox')
  expect(await waitForPendingMessages(target)).toBe(true)
})

import { expect, test } from 'vitest'
import { waitForPending, dispatch, newMessage } from './chatOutbox'
import type { Target } from './chatTypes'
import { storage } from './storage'

test('a message that was being sent when another user signed in delays no later one', async () => {
  const target: Target = { conversationType: 'CLINIC', targetId: '1' }
  const picture = newMessage(target, 'doctor', 'RC:ImgMsg', { imageUrl: 'https://example.org/a.jpg' })
  await new Promise<void>(begin => {
    const never = new Promise<never>(() => {})
    dispatch(
      picture,
      () => {},
      () => (begin(), never)
    )
  })
  storage.remove('chatOutbox')
  expect(await waitForPending(target)).toBe(true)
})

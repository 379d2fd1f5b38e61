import { expect, test } from 'vitest'
import { allArrive, dispatch, newMessage } from './chatOutbox'
import type { Target } from './chatTypes'
import { storage } from './storage'

test('what was on its way as somebody else signed in holds up nothing that is written later', async () => {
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
  expect(await allArrive(target)).toBe(true)
})

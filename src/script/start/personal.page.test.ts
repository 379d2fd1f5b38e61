import { expect, test } from 'vitest'
import { createMessage } from '@/shell/chatOutbox'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { removeDraftsAndMedia } from './personal'

test('old photos, clips and typed texts go, however they are named; newer ones and those of unsent messages stay', async () => {
  const limit = new Date(2026, 11, 1, 8)
  const oldPaths = [
    `image/${+limit - 1}-a1b2c3.jpg`,
    'image/20261201075959.jpg',
    'voice/hzbz20261130210000.amr'
  ]
  const remainingPaths = [
    `image/${+limit + 1}-d4e5f6.jpg`,
    'voice/hzbz20261201080001.amr',
    'voice/1700000000000.amr'
  ]
  for (const path of [...oldPaths, ...remainingPaths]) await files.write(path, new Blob(['伤口']))
  storage.set('chatOutbox', [
    createMessage({ conversationType: 'PRIVATE', targetId: '0020_1001' }, '0020_1003', 'RC:VcMsg', {
      voicePath: files.toLocalPath(remainingPaths[2]!)
    })
  ])
  for (const at of [+limit - 1, +limit + 1]) storage.set(`typed ${at}`, { form: {}, begun: '', at })
  await removeDraftsAndMedia(limit)
  expect(storage.keys().filter(key => key.startsWith('typed '))).toEqual([`typed ${+limit + 1}`])
  expect([...files.list('image'), ...files.list('voice')]).toEqual(remainingPaths)
})

import { expect, test } from 'vitest'
import { newMessage } from '@/shell/chatOutbox'
import { files } from '@/shell/files'
import { storage } from '@/shell/storage'
import { removeDraftsAndRecordings } from './personal'

test('old photos, clips and typed texts go, however they are named; newer ones and those of unsent messages stay', async () => {
  const before = new Date(2026, 11, 1, 8)
  const old = [`image/${+before - 1}-a1b2c3.jpg`, 'image/20261201075959.jpg', 'voice/hzbz20261130210000.amr']
  const kept = [`image/${+before + 1}-d4e5f6.jpg`, 'voice/hzbz20261201080001.amr', 'voice/1700000000000.amr']
  for (const path of [...old, ...kept]) await files.write(path, new Blob(['伤口']))
  storage.set('chatOutbox', [
    newMessage({ conversationType: 'PRIVATE', targetId: '0020_1001' }, '0020_1003', 'RC:VcMsg', {
      voicePath: files.localPath(kept[2]!)
    })
  ])
  for (const at of [+before - 1, +before + 1]) storage.set(`typed ${at}`, { form: {}, begun: '', at })
  await removeDraftsAndRecordings(before)
  expect(storage.keys().filter(key => key.startsWith('typed '))).toEqual([`typed ${+before + 1}`])
  expect([...files.list('image'), ...files.list('voice')]).toEqual(kept)
})

import { expect, test } from 'vitest'
import { openApp } from './testing'

test('the list outlives a reload and shows what broke off as failed', async () => {
  const fetchOrHang = (url: string) => (url === 'http://slow/' ? new Promise(() => {}) : fetch(url))
  const { downloads, reload, files } = await openApp('list', { fetch: fetchOrHang })
  const enqueue = (title: string, url = 'data:application/pdf,0123456789') =>
    downloads.enqueue({ url, title, savePath: `EmailAttachment/${title}` })
  enqueue('会议纪要.pdf')
  enqueue('通知.pdf')
  enqueue('会议纪要.pdf')
  await expect.poll(() => downloads.list().map(({ state }) => state)).toEqual([1, 1])
  enqueue('slow.pdf', 'http://slow/')
  expect([enqueue('empty', ''), downloads.enqueue({ url: 'data:,', title: '', savePath: '../a' })]).toEqual([
    undefined,
    undefined
  ])
  await files.remove('EmailAttachment/通知.pdf')

  const reloadedApp = await reload()
  expect(reloadedApp.downloads.list()).toMatchObject([
    { title: 'slow.pdf', state: 2 },
    { title: '会议纪要.pdf', state: 1, fileSize: 10, mimeType: 'application/pdf' }
  ])
})

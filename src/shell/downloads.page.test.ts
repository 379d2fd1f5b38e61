import { expect, test } from 'vitest'
import { openApp } from './testing'

test('the list outlives a reload and shows what broke off as failed', async () => {
  const hanging = (url: string) => (url === 'http://slow/' ? new Promise(() => {}) : fetch(url))
  const { downloads, reload, files } = await openApp('list', { fetch: hanging })
  const order = (title: string, url = 'data:application/pdf,0123456789') =>
    downloads.enqueue({ url, title, savePath: `EmailAttachment/${title}` })
  order('会议纪要.pdf')
  order('通知.pdf')
  order('会议纪要.pdf')
  await expect.poll(() => downloads.list().map(({ state }) => state)).toEqual([1, 1])
  order('slow.pdf', 'http://slow/')
  expect([order('empty', ''), downloads.enqueue({ url: 'data:,', title: '', savePath: '../a' })]).toEqual([
    undefined,
    undefined
  ])
  await files.remove('EmailAttachment/通知.pdf')

  const next = await reload()
  expect(next.downloads.list()).toMatchObject([
    { title: 'slow.pdf', state: 2 },
    { title: '会议纪要.pdf', state: 1, fileSize: 10, mimeType: 'application/pdf' }
  ])
})

import { beforeEach, expect, test, vi } from 'vitest'
import { storage } from '@/shell/storage'
import { downLoadImg, downLoadImgClearCache } from './pictures'

const shellMocks = vi.hoisted(() => ({ download: vi.fn(), exists: vi.fn() }))
vi.mock('@/shell/download', () => ({ download: shellMocks.download }))
vi.mock('@/shell/files', () => ({
  files: { exists: shellMocks.exists, fromLocalPath: (path: string) => path }
}))

const load = (address: string) => new Promise(resolve => downLoadImg(address, resolve))
const requestedUrls = () => shellMocks.download.mock.calls.map(([{ url }]) => url)

beforeEach(() => {
  vi.resetAllMocks()
  downLoadImgClearCache()
  shellMocks.exists.mockReturnValue(true)
  shellMocks.download.mockImplementation(async () => ({
    state: 1,
    savePath: `local/${requestedUrls().length}`
  }))
})

test('a picture is fetched once, also under a Chinese name, until the cache is cleared or the file gone', async () => {
  const address = 'http://x/头 像%20.png'
  expect([await load(address), await load(address)]).toEqual(['local/1', 'local/1'])
  expect(requestedUrls()).toEqual(['http://x/%E5%A4%B4%20%E5%83%8F%2520.png'])
  shellMocks.exists.mockImplementation(path => path !== 'local/1')
  expect([await load(address), await load(address)]).toEqual(['local/2', 'local/2'])
  downLoadImgClearCache()
  expect(await load(address)).toBe('local/3')
})

test('an address that is not on the web is returned without a download', async () => {
  expect([await load('image/头像.png'), await load('')]).toEqual(['image/头像.png', ''])
  expect(requestedUrls()).toEqual([])
})

test('failed pictures and addresses with a comma are not cached', async () => {
  shellMocks.download.mockResolvedValueOnce({ state: 2 })
  expect(await load('http://x/1.png')).toBe('')
  expect(await load('http://x/1,2.png')).toBe('local/2')
  expect([storage.get('PicServerPath'), storage.get('PicClientPath')]).toEqual(['', ''])
})

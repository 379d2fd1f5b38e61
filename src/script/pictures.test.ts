import { beforeEach, expect, test, vi } from 'vitest'
import { storage } from '@/shell/storage'
import { downLoadImg, downLoadImgClearCache } from './pictures'

const shell = vi.hoisted(() => ({ download: vi.fn(), exists: vi.fn() }))
vi.mock('@/shell/download', () => ({ download: shell.download }))
vi.mock('@/shell/files', () => ({ files: { exists: shell.exists, fromLocalPath: (path: string) => path } }))

const load = (address: string) => new Promise(resolve => downLoadImg(address, resolve))
const asked = () => shell.download.mock.calls.map(([{ url }]) => url)

beforeEach(() => {
  vi.resetAllMocks()
  downLoadImgClearCache()
  shell.exists.mockReturnValue(true)
  shell.download.mockImplementation(async () => ({ state: 1, savePath: `local/${asked().length}` }))
})

test('a picture is fetched once, also under a Chinese name, until the cache is cleared or the file gone', async () => {
  const address = 'http://x/头 像%20.png'
  expect([await load(address), await load(address)]).toEqual(['local/1', 'local/1'])
  expect(asked()).toEqual(['http://x/%E5%A4%B4%20%E5%83%8F%2520.png'])
  shell.exists.mockImplementation(path => path !== 'local/1')
  expect([await load(address), await load(address)]).toEqual(['local/2', 'local/2'])
  downLoadImgClearCache()
  expect(await load(address)).toBe('local/3')
})

test('an address that is not on the web is returned without a download', async () => {
  expect([await load('image/头像.png'), await load('')]).toEqual(['image/头像.png', ''])
  expect(asked()).toEqual([])
})

test('failed pictures and addresses with a comma are not cached', async () => {
  shell.download.mockResolvedValueOnce({ state: 2 })
  expect(await load('http://x/1.png')).toBe('')
  expect(await load('http://x/1,2.png')).toBe('local/2')
  expect([storage.get('PicServerPath'), storage.get('PicClientPath')]).toEqual(['', ''])
})

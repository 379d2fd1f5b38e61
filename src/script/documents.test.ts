import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/shell/dialogs'
import { countFileSize, M_downLoad } from './documents'

const shellMocks = vi.hoisted(() => ({ download: vi.fn() }))
vi.mock('@/shell/download', () => ({ download: shellMocks.download }))

const caller = { closed: false, showProgress: vi.fn(), hideProgress: vi.fn() }
const success = vi.fn()
const alertTexts = () => dialogs.map(dialog => dialog.text)

beforeEach(() => {
  vi.resetAllMocks()
  dialogs.length = 0
})

test.each(['', null, 'image/手册.pdf'])('%j is no address to download from', async address => {
  await M_downLoad(caller, address, success)
  expect(alertTexts()).toEqual(['文件地址有误'])
  expect(shellMocks.download).not.toHaveBeenCalled()
})

test('a failed download shows an alert unless the page handles it', async () => {
  const failure = { state: 2 }
  const error = vi.fn()
  shellMocks.download.mockResolvedValue(failure)
  await M_downLoad(caller, 'http://x/手册.pdf', success, error, 'true')
  expect(error).toHaveBeenCalledWith(failure)
  expect(caller.hideProgress).toHaveBeenCalled()
  expect(alertTexts()).toEqual([])
  await M_downLoad(caller, 'http://x/手册.pdf', success)
  expect(alertTexts()).toEqual(['下载失败'])
})

test.each([
  ['', ''],
  [500, '0.49k'],
  ['1024', '1k'],
  [1024 ** 2, '1024k'],
  [3 * 1024 ** 2, '3M'],
  [1.5 * 1024 ** 3, '1.5G']
])('%j bytes are %j', (bytes, text) => {
  expect(countFileSize(bytes)).toBe(text)
})

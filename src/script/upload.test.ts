import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs, toasts } from '@/shell/dialogs'
import { storage, type StoredEntry } from '@/shell/storage'
import { postMethodsFor } from './post'
import { recogniseCard, sendFiles, sendForm } from './upload'

const shellMocks = vi.hoisted(() => ({ request: vi.fn() }))
vi.mock('@/shell/http', () => ({ request: shellMocks.request }))
vi.mock('@/shell/windows', () => ({}))
vi.mock('@/shell/system', () => ({ log: vi.fn() }))

const caller = { closed: false, showProgress: vi.fn(), hideProgress: vi.fn() }
const success = vi.fn()
const error = vi.fn()
const files = { TouXiangURL: 'local/head.jpg' }
const alertTexts = () => dialogs.map(({ title, text }) => `${title}：${text}`)
const mockAnswer = (text: string) => shellMocks.request.mockResolvedValue({ ok: true, status: 200, text })

beforeEach(() => {
  vi.resetAllMocks()
  dialogs.length = toasts.length = 0
  const sessionValues = { CS_HospitalID: '0009', Token: 'a/b', CS_LoginType: 1, OpenID: '13811111111' }
  for (const [key, value] of Object.entries(sessionValues) as StoredEntry[]) storage.set(key, value)
})

test.each([
  [[42], '/42'],
  [{ ID: 42 }, ''],
  [undefined, '']
])('the address ends with the sign-in values and the extras %j', async (extras, end) => {
  mockAnswer('{"ResultCode":0}')
  await sendFiles(caller, '/service/Upload', extras, files, { success, error })
  expect(shellMocks.request.mock.calls[0][0]).toMatchObject({
    url: `/service/Upload/0009/a%2Fb/1/13811111111${end}`,
    files
  })
  expect(success).toHaveBeenCalledWith(null, 0)
  expect(caller.hideProgress).toHaveBeenCalled()
})

test('a refused or failed upload is passed to the page, and `upload` shows it to the user too', async () => {
  mockAnswer('{"ResultCode":-1,"ResultMsg":"图片过大"}')
  await sendFiles(caller, '/service/Upload', [], files, { success, error })
  expect(error).toHaveBeenCalledWith({ ResultCode: -1, ResultMsg: '图片过大' })
  expect(alertTexts()).toEqual([])

  const { upload } = postMethodsFor(caller)
  expect(await upload('UploadYongHuTX', files)).toBeUndefined()
  expect(alertTexts()).toEqual(['错误提示：图片过大'])

  shellMocks.request.mockResolvedValue({ ok: false, code: 1, status: 0, body: '' })
  expect(await upload('UploadYongHuTX', files)).toBeUndefined()
  expect(alertTexts()[1]).toBe('错误提示：请求超时')
})

test('a recognised card that the page cannot use counts as an error', async () => {
  mockAnswer('{"type":"未知类型"}')
  success.mockImplementation(card => card.name.trim())
  await recogniseCard(caller, '/outside/card', { upfile: 'local/card.jpg' }, { success, error })
  expect(error).toHaveBeenCalledOnce()
})

test.each([
  ['{"Code":0,"Data":[1]}', [{ Code: 0, Data: [1] }], []],
  ['{"Code":"-1","Data":"无权限"}', undefined, ['错误提示：无权限']],
  ['<html>', undefined, []]
])('the form answer %s', async (text, successArgs, shown) => {
  mockAnswer(text)
  await sendForm(caller, { url: '/service2/X', values: { id: '1' } }, success, true)
  expect(success.mock.calls[0]).toEqual(successArgs)
  expect(alertTexts()).toEqual(shown)
  expect(
    [caller.showProgress, caller.hideProgress].map(mockFunction => mockFunction.mock.calls.length)
  ).toEqual([1, 1])
})

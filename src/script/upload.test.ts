import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs, toasts } from '@/shell/dialogs'
import { storage, type StoredEntry } from '@/shell/storage'
import { postFor } from './post'
import { sendCard, sendFiles, sendForm } from './upload'

const shell = vi.hoisted(() => ({ request: vi.fn() }))
vi.mock('@/shell/http', () => ({ request: shell.request }))
vi.mock('@/shell/windows', () => ({}))
vi.mock('@/shell/system', () => ({ log: vi.fn() }))

const caller = { closed: false, showProgress: vi.fn(), hideProgress: vi.fn() }
const success = vi.fn()
const error = vi.fn()
const files = { TouXiangURL: 'local/head.jpg' }
const alerts = () => dialogs.map(({ title, text }) => `${title}：${text}`)
const answers = (text: string) => shell.request.mockResolvedValue({ ok: true, status: 200, text })

beforeEach(() => {
  vi.resetAllMocks()
  dialogs.length = toasts.length = 0
  const session = { CS_HospitalID: '0009', Token: 'a/b', CS_LoginType: 1, OpenID: '13811111111' }
  for (const [key, value] of Object.entries(session) as StoredEntry[]) storage.set(key, value)
})

test.each([
  [[42], '/42'],
  [{ ID: 42 }, ''],
  [undefined, '']
])('the address ends with the sign-in values and the extras %j', async (extras, end) => {
  answers('{"ResultCode":0}')
  await sendFiles(caller, '/service/Upload', extras, files, { success, error })
  expect(shell.request.mock.calls[0][0]).toMatchObject({
    url: `/service/Upload/0009/a%2Fb/1/13811111111${end}`,
    files
  })
  expect(success).toHaveBeenCalledWith(null, 0)
  expect(caller.hideProgress).toHaveBeenCalled()
})

test('a refused or failed upload is passed to the page, and `upload` shows it to the user too', async () => {
  answers('{"ResultCode":-1,"ResultMsg":"图片过大"}')
  await sendFiles(caller, '/service/Upload', [], files, { success, error })
  expect(error).toHaveBeenCalledWith({ ResultCode: -1, ResultMsg: '图片过大' })
  expect(alerts()).toEqual([])

  const { upload } = postFor(caller)
  expect(await upload('UploadYongHuTX', files)).toBeUndefined()
  expect(alerts()).toEqual(['错误提示：图片过大'])

  shell.request.mockResolvedValue({ ok: false, code: 1, status: 0, body: '' })
  expect(await upload('UploadYongHuTX', files)).toBeUndefined()
  expect(alerts()[1]).toBe('错误提示：请求超时')
})

test('a recognised card that the page cannot use counts as an error', async () => {
  answers('{"type":"未知类型"}')
  success.mockImplementation(card => card.name.trim())
  await sendCard(caller, '/outside/card', { upfile: 'local/card.jpg' }, { success, error })
  expect(error).toHaveBeenCalledOnce()
})

test.each([
  ['{"Code":0,"Data":[1]}', [{ Code: 0, Data: [1] }], []],
  ['{"Code":"-1","Data":"无权限"}', undefined, ['错误提示：无权限']],
  ['<html>', undefined, []]
])('the form answer %s', async (text, reply, shown) => {
  answers(text)
  await sendForm(caller, { url: '/service2/X', values: { id: '1' } }, success, true)
  expect(success.mock.calls[0]).toEqual(reply)
  expect(alerts()).toEqual(shown)
  expect([caller.showProgress, caller.hideProgress].map(sign => sign.mock.calls.length)).toEqual([1, 1])
})

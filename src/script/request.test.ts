import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs, toasts } from '@/shell/dialogs'
import type { HttpAnswer } from '@/shell/http'
import { storage } from '@/shell/storage'
import { sendUsageLog } from './log'
import { postMethodsFor } from './post'
import { settings } from './settings'
import { progressModeOf, sendRequest, type RequestHandlers, type AjaxPostProgress } from './request'

const shellMocks = vi.hoisted(() => ({ request: vi.fn(), openSignIn: vi.fn(), log: vi.fn() }))
const system = vi.hoisted(() => ({ online: true, debug: true }))
vi.mock('@/shell/http', () => ({ request: shellMocks.request }))
vi.mock('./signInWindows', () => ({ openSignIn: shellMocks.openSignIn }))
vi.mock('@/shell/system', () => ({ log: shellMocks.log, system }))

const caller = { closed: false, showProgress: vi.fn(), hideProgress: vi.fn() }
const handlers = { success: vi.fn(), error: vi.fn(), finished: vi.fn() }

beforeEach(() => {
  vi.clearAllMocks()
  storage.keys().forEach(storage.remove)
  dialogs.length = toasts.length = 0
  caller.closed = false
})

const mockAnswer = (answer: HttpAnswer | object | string) => {
  const text = typeof answer === 'string' ? answer : JSON.stringify(answer)
  const isHttp = typeof answer === 'object' && 'ok' in answer
  shellMocks.request.mockResolvedValue(isHttp ? answer : { ok: true, status: 200, text })
}
const sendRead = (moreHandlers: RequestHandlers = {}) =>
  sendRequest(caller, `${settings.serviceAddress}GetX`, { ID: 1 }, { ...handlers, ...moreHandlers })
const alertTexts = () => dialogs.map(({ title, text }) => `${title}：${text}`)
const httpFailure = (code: number, body = '', status = 0): HttpAnswer => ({ ok: false, code, status, body })

test.each([
  [{ ResultCode: 0, RespContent: null }, [[], 0]],
  [{ ResultCode: 1, RespContent: [{ ID: 7 }] }, [[{ ID: 7 }], 1]],
  [{ ResultCode: '99', RespContent: 0 }, [0, 99]]
])('%j is a success', async (answer, received) => {
  mockAnswer(answer)
  await sendRead()
  expect(handlers.success.mock.calls).toEqual([received])
  expect(handlers.finished).toHaveBeenCalledOnce()
})

test('a refusal is shown, then passed to the page', async () => {
  mockAnswer({ ResultCode: -1, ResultMsg: '该记录已锁定' })
  handlers.error.mockImplementationOnce(() => expect(alertTexts()).toEqual(['错误提示：该记录已锁定']))
  await sendRead()
  expect(handlers.error).toHaveBeenCalledWith({ ResultCode: -1, ResultMsg: '该记录已锁定' })
  expect(handlers.success).not.toHaveBeenCalled()
})

test.each([
  [0, ['连接错误']],
  [1, ['请求超时']],
  [2, ['授权错误']],
  [3, ['数据类型错误']],
  [7, []]
])('failure %i reaches the page without details and shows the toasts %j', async (code, shown) => {
  mockAnswer(httpFailure(code))
  await sendRead()
  expect(handlers.error.mock.calls).toEqual([[]])
  expect(toasts.map(toast => toast.text)).toEqual(shown)
})

test('a rejected token opens the sign-in and shows no message, also in developer mode', async () => {
  storage.set('CS_DevelopMode', 'true')
  storage.set('CS_ServicerTestURL_NAME', 'GetY')
  storage.set('Token', 'old')
  mockAnswer(httpFailure(2, '<p>Valify Token Error</p>'))
  await sendRead()
  expect(handlers.error.mock.calls).toEqual([[]])
  expect(shellMocks.openSignIn).toHaveBeenCalledOnce()
  expect([alertTexts(), toasts.length, storage.get('Token')]).toEqual([[], 0, 'old'])
})

test.each(['<html>502 Bad Gateway</html>', '', 'null', '[]', '{"RespContent":[]}', '{"ResultCode":null}'])(
  'the unreadable answer "%s" shows no message, but ends the loading indicator',
  async text => {
    mockAnswer(text)
    await sendRead()
    expect([handlers.success, handlers.error].flatMap(handler => handler.mock.calls)).toEqual([])
    expect([alertTexts(), toasts.length]).toEqual([[], 0])
    expect(caller.hideProgress).toHaveBeenCalled()
    expect(handlers.finished).toHaveBeenCalledOnce()
  }
)

test("an error in the page's own code is caught, and logged without the answer", async () => {
  mockAnswer({ ResultCode: 0, RespContent: [{ XingMing: '王芳' }] })
  await sendRead({ success: rows => JSON.parse(rows[0].XingMing) })
  expect(handlers.finished).toHaveBeenCalledOnce()
  expect(JSON.stringify(shellMocks.log.mock.calls)).toMatch(/^(?!.*王芳).*SyntaxError.*GetX/)
})

test.each<[AjaxPostProgress | undefined, number, number]>([
  [undefined, 0, 1],
  ['false', 0, 0],
  [false, 1, 1],
  [true, 1, 1]
])(
  'progress %j shows the loading indicator %i times and hides it %i times',
  async (progress, shown, hidden) => {
    mockAnswer({ ResultCode: 0 })
    await sendRead({ progress: progressModeOf(progress) })
    expect(caller.showProgress).toHaveBeenCalledTimes(shown)
    expect(caller.hideProgress).toHaveBeenCalledTimes(hidden)
  }
)

test('a closed page gets no answer to a read, but its loading indicator ends', async () => {
  mockAnswer({ ResultCode: -1, ResultMsg: '该记录已锁定' })
  const answered = sendRead({ progress: 'modal' })
  caller.closed = true
  await answered
  expect([handlers.error, handlers.finished].flatMap(handler => handler.mock.calls)).toEqual([])
  expect(alertTexts()).toEqual([])
  expect(caller.hideProgress).toHaveBeenCalled()
})

const unknownOutcomeText = (reason: string) =>
  `错误提示：${reason}，不能确定是否成功。请先核对，再决定是否重试。`
test.each([
  ['a refusal', { ResultCode: -1, ResultMsg: '该记录已锁定' }, ['错误提示：该记录已锁定'], 0],
  ['a refusal without a reason', { ResultCode: -1 }, ['错误提示：操作未成功，服务器没有说明原因。'], 0],
  ['a lost connection', httpFailure(0), [unknownOutcomeText('连接错误')], 0],
  ['a timeout', httpFailure(1), [unknownOutcomeText('请求超时')], 0],
  ['an answer that breaks off', httpFailure(0, '', 200), [unknownOutcomeText('连接错误')], 0],
  ["a gateway's timeout", httpFailure(0, '', 504), [unknownOutcomeText('连接错误')], 0],
  ['a wrong address', httpFailure(0, '', 404), ['连接错误'], 0],
  ['a rejected token', httpFailure(2, 'Valify Token Error'), ['提示：页面已关闭，没有保存'], 1]
])('after a save, %s is shown although the page is closed', async (_, answer, messages, signIns) => {
  mockAnswer(answer)
  const answered = sendRequest(caller, `${settings.serviceAddress}SaveX`, {}, handlers)
  caller.closed = true
  await answered
  expect([...alertTexts(), ...toasts.map(({ text }) => text)]).toEqual(messages)
  expect(shellMocks.openSignIn).toHaveBeenCalledTimes(signIns)
  expect(handlers.error).toHaveBeenCalledOnce()
})

test('a save sent before the phone went offline may have succeeded, one sent offline has not', async () => {
  const save = () => sendRequest(caller, `${settings.serviceAddress}SaveX`, {}, {})
  shellMocks.request.mockImplementation(async () => {
    system.online = false
    return httpFailure(0)
  })
  await save()
  expect([alertTexts(), toasts.length]).toEqual([[unknownOutcomeText('连接错误')], 0])
  dialogs.length = 0
  await save()
  expect([alertTexts(), toasts.map(({ text }) => text)]).toEqual([[], ['连接错误']])
  system.online = true
})

test.each([
  ['a read', sendRead, []],
  ['a save', () => sendRequest(caller, `${settings.serviceAddress}SaveX`, {}, {}), ['授权错误']],
  ['an upload', () => postMethodsFor(caller).upload('UploadYongHuTX', {}), ['错误提示：授权错误']]
])('%s that is rejected for an old token does not end a new sign-in', async (_, request, messages) => {
  mockAnswer(httpFailure(2, 'Valify Token Error'))
  const answered = request()
  storage.set('Token', 'new')
  await answered
  expect(shellMocks.openSignIn).not.toHaveBeenCalled()
  expect([...alertTexts(), ...toasts.map(({ text }) => text)]).toEqual(messages)

  await request()
  expect(shellMocks.openSignIn).toHaveBeenCalledOnce()
})

test('developers see chosen requests without secrets', async () => {
  storage.set('CS_DevelopMode', 'true')
  storage.set('Token', 'secret-token')
  mockAnswer({ ResultCode: 0, RespContent: { RongYunToken: 'secret-chat', YongHuXM: '林知远' } })
  const params = { ShouJiHao: '138', YanZhengMa: 'secret-code', 密码: 'secret-password', MiMa: 'secret-too' }
  await sendRequest(caller, '/service/YongHuDL', params, {})
  const [sent, received] = alertTexts()
  expect(sent).toContain('138')
  expect(received).toContain('林知远')
  expect(sent + received).not.toContain('secret')
})

test('the usage log sends missing values as null', async () => {
  mockAnswer({ ResultCode: 0 })
  sendUsageLog(caller, '访问app')
  await expect.poll(() => shellMocks.request).toHaveBeenCalled()
  expect(JSON.parse(shellMocks.request.mock.calls[0][0].body).SignData).toBe(
    '{"MoKuaiMC":"访问app","BingRenID":null,"BingRenMC":null,"KeShiDM":null,"KeShiMC":null}'
  )
})

const { post, postList } = postMethodsFor(caller)

test('post resolves to the content, and to undefined after every failure', async () => {
  mockAnswer({ ResultCode: 0, RespContent: { ID: 1 } })
  expect(await post('GetBingRenDA')).toEqual({ ID: 1 })
  for (const failure of [httpFailure(0), '<html>', '', { ResultCode: -1 }]) {
    mockAnswer(failure)
    expect(await post('GetBingRenDA')).toBeUndefined()
  }
  await expect.poll(() => toasts.at(-1)?.text).toBe('服务器的回复无法读取')
})

test.each([
  [[null, { ID: 1 }], [{ ID: 1 }]],
  [null, []],
  ['', []],
  [5, undefined],
  [{ ID: 1 }, undefined]
])('where rows are expected, %j counts as %j', async (RespContent, rows) => {
  mockAnswer({ ResultCode: 0, RespContent })
  expect(await postList('GetZhuYuanBRList')).toEqual(rows)
})

test('encrypted fields are decrypted for hospital 7003 alone', async () => {
  const { encrypt } = await import('./sm4')
  const row = { JianYanJG: encrypt('阳性'), DanWei: 'g/L' }
  mockAnswer({ ResultCode: 0, RespContent: [row] })
  const load = () => postList('GetJianYanBGMX', { ID: '1' }, { isJM: true, encryptedFields: ['JianYanJG'] })
  expect(await load()).toEqual([row])
  storage.set('CS_HospitalID', '7003')
  expect(await load()).toEqual([{ JianYanJG: '阳性', DanWei: 'g/L' }])
})

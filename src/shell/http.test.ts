import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, expect, test } from 'vitest'
import { files } from './files'
import { request, requestWithRetry } from './http'

const longText = '体温🌡'.repeat(30_000)
const answers: Record<string, (request: IncomingMessage, body: string, response: ServerResponse) => unknown> =
  {
    '/echo': ({ method, headers }, body, response) =>
      response.end(JSON.stringify({ method, type: headers['content-type'], accept: headers.accept, body })),
    '/rejected': (_, _body, response) => response.writeHead(401).end('Valify Token Error'),
    '/broken': (_, _body, response) => response.writeHead(500).end('出错'),
    '/utf8': (_, _body, response) => response.end('中文'),
    '/gb2312': (_, _body, response) => response.end(Buffer.from([0xd6, 0xd0, 0xce, 0xc4])),
    '/long': (_, _body, response) => response.end(longText),
    '/halved': (_, _body, response) => response.end(Buffer.from('中文').subarray(0, 5)),
    '/cut': (_, _body, response) =>
      response.writeHead(200, { 'content-length': 9 }).write('a', () => response.destroy()),
    '/silent': () => {},
    '/weak': (_, _body, response) =>
      ++tryCount < 3 ? response.destroy() : response.end(`at try ${tryCount}`),
    '/full': (_, _body, response) => response.writeHead(413).end(`at try ${++tryCount}`)
  }
let tryCount = 0
const server = createServer(async (request, response) => {
  answers[request.url!](request, await text(request), response)
})
await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
afterAll(() => server.closeAllConnections())
const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`

const echo = async (options: Partial<Parameters<typeof request>[0]>) => {
  const answer = await request({ url: `${address}/echo`, ...options })
  return answer.ok && JSON.parse(answer.text)
}

test('headers and bodies go out as given', async () => {
  const headers = { 'Content-Type': 'application/json;', Accept: 'N/A' }
  expect(await echo({ headers, body: '{"XingMing":"张三"}' })).toEqual({
    method: 'POST',
    type: 'application/json;',
    accept: 'N/A',
    body: '{"XingMing":"张三"}'
  })
  expect(await echo({ form: { name: 'a&b' } })).toMatchObject({ method: 'POST', body: 'name=a%26b' })
  expect(await echo({})).toMatchObject({ method: 'GET', body: '' })
  expect(await echo({ method: 'POST' })).toMatchObject({ method: 'POST', body: '' })
})

test('an upload carries the files under their fields', async () => {
  await files.write('image/头像.png', new Blob(['picture'], { type: 'image/png' }))
  const { type, body } = await echo({ files: { TouXiangURL: files.toLocalPath('image/头像.png') } })
  expect(type).toMatch('multipart/form-data; boundary=')
  expect(body).toMatch(
    /name="TouXiangURL"; filename="头像.png"\r\nContent-Type: image\/png\r\n\r\npicture\r\n/
  )
  expect(
    await request({ url: `${address}/echo`, files: { a: files.toLocalPath('gone.png') } })
  ).toMatchObject({
    ok: false
  })
})

test.each([
  ['a rejected token', '/rejected', { code: 2, status: 401, body: 'Valify Token Error' }],
  ['a server error', '/broken', { code: 0, status: 500, body: '出错' }],
  ['no answer in time', '/silent', { code: 1, status: 0, body: '' }],
  ['a connection that breaks off', '/cut', { code: 0, status: 200, body: '' }],
  ['an answer that is no text', '/gb2312', { code: 3, status: 200 }],
  ['an answer that ends within a character', '/halved', { code: 3, status: 200 }],
  ['no connection', ':65535/', { code: 0, status: 0, body: '' }]
])('a failure is returned: %s', async (_, path, failure) => {
  const url = path.startsWith(':') ? `http://127.0.0.1${path}` : address + path
  const timeout = path === '/silent' ? 0.1 : 30
  expect(await request({ url, timeout })).toMatchObject({ ok: false, ...failure })
})

test('a request is repeated when the connection breaks, but not when the server refuses it', async () => {
  expect(await requestWithRetry({ url: `${address}/weak` })).toMatchObject({ text: 'at try 3' })
  expect(await requestWithRetry({ url: `${address}/full` })).toMatchObject({ status: 413, body: 'at try 4' })
})

test('a long answer keeps characters that are split between two pieces', async () => {
  expect(await request({ url: `${address}/long` })).toEqual({ ok: true, status: 200, text: longText })
})

test('an answer may come in another encoding', async () => {
  const read = (path: string) => request({ url: address + path, encoding: 'gb2312' })
  expect(await read('/gb2312')).toEqual({ ok: true, status: 200, text: '中文' })
  expect(await read('/utf8')).toEqual({ ok: true, status: 200, text: '中文' })
})

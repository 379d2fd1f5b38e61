import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { afterAll, expect, onTestFinished, test } from 'vitest'
import { relay } from './relay'

const outsideServer = createServer((request, response) => {
  if (request.url === '/slow') {
    response.writeHead(200, { 'content-length': 20 }).write('first half')
    return void setTimeout(() => response.destroy(), 500)
  }
  if (request.url === '/away') return response.writeHead(302, { location: 'http://elsewhere.test/' }).end()
  const { authorization, cookie } = request.headers
  if (request.headers['if-none-match'] === '"1"') return response.writeHead(304).end()
  response.writeHead(401, { 'content-type': 'text/plain', 'set-cookie': 'a=1' })
  request.on('data', body => response.end(`${request.method} ${authorization} ${cookie} ${body}`))
})
await new Promise<void>(resolve => outsideServer.listen(0, '127.0.0.1', resolve))
const host = `127.0.0.1:${(outsideServer.address() as AddressInfo).port}`
afterAll(() => outsideServer.close())

const askRelay = (address: string, init?: RequestInit) =>
  relay(new Request(`http://localhost/relay?${encodeURIComponent(address)}`, init), [host])

test('a request and its answer are passed on, cookies are not', async () => {
  const headers = { authorization: 'Bearer a', cookie: 'app=1' }
  const answer = await askRelay(`http://${host}/`, { method: 'POST', headers, body: '姓名' })
  expect([answer.status, await answer.text()]).toEqual([401, 'POST Bearer a undefined 姓名'])
  expect(answer.headers.get('set-cookie')).toBeNull()
  expect(answer.headers.get('content-security-policy')).toMatch(/^sandbox;/)
})

test('a file that the browser already has is not sent again', async () => {
  const answer = await askRelay(`http://${host}/`, { headers: { 'if-none-match': '"1"' } })
  expect([answer.status, await answer.text()]).toEqual([304, ''])
})

test('only configured hosts are asked, also after a redirect', async () => {
  const redirect = await askRelay(`http://${host}/away`)
  const nextAddress = new URL(redirect.headers.get('location')!, 'http://localhost/app/relay')
  expect(nextAddress.pathname).toBe('/app/relay')
  expect((await relay(new Request(nextAddress), [host])).status).toBe(403)
  for (const address of [
    'http://elsewhere.test/',
    `file://${host}/etc/passwd`,
    `http://${host}@elsewhere.test/`,
    ''
  ]) {
    expect((await askRelay(address)).status).toBe(403)
  }
})

test('a host that is down is answered with 502', async () => {
  expect(
    (await relay(new Request('http://localhost/relay?http%3A%2F%2F127.0.0.1%3A9'), ['127.0.0.1:9'])).status
  ).toBe(502)
})

test('run by itself, the relay takes its hosts from .env.local and survives a bad address', async () => {
  const cwd = mkdtempSync(join(tmpdir(), 'relay-'))
  writeFileSync(join(cwd, '.env.local'), `VITE_RELAY_HOSTS=files.test, ${host}`)
  const relayProcess = spawn(process.execPath, [resolve('scripts/relay.mjs')], { cwd, env: { PORT: '0' } })
  onTestFinished(async () => {
    relayProcess.kill()
    // Windows removes no folder that a program still runs in.
    await once(relayProcess, 'exit')
    rmSync(cwd, { recursive: true })
  })
  const [address] = /127\S+/.exec(String(await once(relayProcess.stdout, 'data')))!
  const askThroughProcess = (query: string) =>
    fetch(`http://${address}/relay?${query}`, { method: 'POST', body: '姓名' })

  expect((await askThroughProcess('%')).status).toBe(400)
  expect((await askThroughProcess('http://elsewhere.test/')).status).toBe(403)
  expect(await (await askThroughProcess(`http://${host}/`)).text()).toBe('POST undefined undefined 姓名')

  // The first half arrives before the rest is sent, and an answer that breaks off doesn't look complete.
  const slowAnswer = await askThroughProcess(`http://${host}/slow`)
  expect(slowAnswer.headers.get('content-length')).toBe('20')
  const reader = slowAnswer.body!.getReader()
  expect(new TextDecoder().decode((await reader.read()).value)).toBe('first half')
  await expect(reader.read()).rejects.toThrow()
})

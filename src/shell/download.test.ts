import { createServer, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeEach, expect, test } from 'vitest'
import { cachePicture, measureCacheSize, clearCache, download } from './download'
import { files } from './files'

const content = '0123456789'
let requestedRanges: (string | undefined)[] = []
let answer: (response: ServerResponse, from: number) => unknown
const server = createServer((request, response) => {
  requestedRanges.push(request.headers.range)
  answer(response, Number(/\d+/.exec(request.headers.range ?? '')?.[0] ?? 0))
})
await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
afterAll(() => server.closeAllConnections())
const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/报告.pdf`

const whole = (response: ServerResponse) => response.writeHead(200, { 'content-length': 10 }).end(content)
const rest = (response: ServerResponse, from: number) =>
  response.writeHead(206, { 'content-length': 10 - from }).end(content.slice(from))
const half = (response: ServerResponse) =>
  response.writeHead(200, { 'content-length': 10, etag: '"1"' }).write('01234', () => response.destroy())
const textOf = async (savePath: string) => (await files.read(files.fromLocalPath(savePath)))?.text()

beforeEach(async () => {
  await clearCache()
  requestedRanges = []
  answer = whole
})

test('a file is reported, kept and fetched again only when asked to', async () => {
  const reports: unknown[] = []
  const finalReport = await download({ url, onProgress: report => reports.push(report) })
  expect(finalReport).toMatchObject({ state: 1, percent: 100, fileSize: 10 })
  expect(reports).toContainEqual({ state: 0, percent: 99, savePath: '', fileSize: 10 })
  expect(await textOf(finalReport.savePath)).toBe(content)
  expect(await download({ url, reuse: true })).toEqual(finalReport)
  expect(requestedRanges).toHaveLength(1)
  await download({ url })
  expect(requestedRanges).toHaveLength(2)
})

test('a broken download leaves the old file and goes on where it stopped', async () => {
  const options = { url, privatePath: 'EmailAttachment/报告.pdf', resume: true }
  await files.write(options.privatePath, 'old')
  answer = half
  expect(await download(options)).toEqual({ state: 2, percent: 50, savePath: '', fileSize: 0 })
  expect(files.readText(options.privatePath)).toBe('old')
  answer = rest
  expect(await textOf((await download(options)).savePath)).toBe(content)
  expect(requestedRanges).toEqual([undefined, 'bytes=5-'])
})

test('a file that changed meanwhile is fetched whole', async () => {
  answer = half
  await download({ url, resume: true })
  answer = whole
  expect(await textOf((await download({ url, resume: true })).savePath)).toBe(content)
})

test('an error or a page that comes in place of the file is not stored', async () => {
  answer = response => response.writeHead(404).end('gone')
  expect(await cachePicture(url)).toBeUndefined()
  answer = response => response.writeHead(200, { 'content-type': 'text/html' }).end('Sign in to the network')
  expect(await cachePicture(url)).toBeUndefined()
  answer = response => response.writeHead(200, { 'content-type': 'application/json' }).end('{"code":401}')
  expect(await cachePicture(url)).toBeUndefined()
  answer = response => response.writeHead(200).end()
  expect(await cachePicture(url)).toBeUndefined()
  // Some servers call every file JSON or HTML.
  for (const [type, file] of [
    ['application/json', content],
    ['text/html', '%PDF-1.4'],
    ['text/html', 'PK\x03\x04']
  ]) {
    answer = response => response.writeHead(200, { 'content-type': type }).end(file)
    expect((await download({ url })).state).toBe(1)
  }
  const privatePath = 'EmailAttachment/说明_GetFile.aspx.txt'
  for (const [text, state] of [
    ['饭后服用', 1],
    ['\n<html>Sign in to the network', 2]
  ] as const) {
    answer = response => response.writeHead(200, { 'content-type': 'text/html' }).end(text)
    expect((await download({ url, privatePath })).state).toBe(state)
  }
  for (const text of ['', '{"药名":"青霉素"}']) {
    answer = response => response.writeHead(200, { 'content-type': 'text/plain' }).end(text)
    expect((await download({ url: url.replace('pdf', 'txt') })).state).toBe(1)
  }
})

test('of two downloads at once, the later one counts, whichever ends first', async () => {
  for (const endOrder of [
    [0, 1],
    [1, 0]
  ]) {
    const responses: ServerResponse[] = []
    answer = response => void responses.push(response)
    const downloads = []
    for (const requestCount of [1, 2]) {
      downloads.push(download({ url }))
      await expect.poll(() => responses.length).toBe(requestCount)
    }
    for (const index of endOrder) {
      responses[index].end(['old', 'new'][index])
      await downloads[index]
    }
    expect(await textOf((await download({ url, reuse: true })).savePath)).toBe('new')
  }
})

test('a picture requested twice at once is fetched once, and clearing the cache removes no other file', async () => {
  await files.write('Contacts.txt', '[]')
  const paths = await Promise.all([cachePicture(url), cachePicture(url)])
  expect([paths[0], requestedRanges.length]).toEqual([paths[1], 1])
  expect(await measureCacheSize()).toBe(10)
  await clearCache()
  expect([await measureCacheSize(), files.readText('Contacts.txt')]).toEqual([0, '[]'])
})

import { readFileSync } from 'node:fs'
import { connect } from 'node:net'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright'
import { afterAll, describe, expect, test } from 'vitest'
import { WebSocket } from 'ws'
import { browserFlags, findBrowser } from '../../scripts/browser.mjs'
import { control } from '../../scripts/phone.mjs'
import { buildApp, outDir, serveApp } from './server'
import { Walker } from './walker'

buildApp()
const [plain, rough, browser] = await Promise.all([
  serveApp(),
  serveApp(),
  chromium.launch({ executablePath: findBrowser({ whole: true }), args: browserFlags })
])
await control(rough.origin, 'roughen')
afterAll(async () => {
  await browser.close()
  plain.stop()
  rough.stop()
})

test.each([
  ['js', 90_000],
  ['css', 16_000]
])('the first page takes little %s', (kind, budget) => {
  const page = readFileSync(`${outDir}/index.html`, 'utf8')
  const files = page.match(new RegExp(`assets/[\\w-]+\\.${kind}`, 'g'))!
  const sizes = files.map(file => gzipSync(readFileSync(`${outDir}/${file}`)).length)
  expect(sizes.reduce((sum, size) => sum + size)).toBeLessThan(budget)
})

test("text is as large as the phone's own", async () => {
  const page = await browser.newPage({ isMobile: true, viewport: { width: 375, height: 667 } })
  const phone = await page.context().newCDPSession(page)
  await phone.send('Emulation.setEmulatedOSTextScale', { scale: 1.15 })
  await page.goto(plain.origin)
  const sizeOfText = () => page.locator('.phone').evaluate(phone => getComputedStyle(phone).fontSize)
  await expect.poll(sizeOfText).toBe('18.4px')
  await page.close()
})

test('the server outlives nonsense on its live line', async () => {
  const ended = (line: NodeJS.EventEmitter) =>
    new Promise(resolve => line.on('error', () => {}).on('close', resolve))
  const live = `ws://127.0.0.1:${plain.port}/hospital/nonsense/live`
  for (const message of ['{"connect":5}', '{"register":{},"tags":7}', '[', 'x'.repeat(20_000_000)]) {
    const line = new WebSocket(live).on('open', () => line.send(message, () => line.close()))
    await ended(line)
  }
  for (const path of ['/hospital/nonsense/live', '/elsewhere']) {
    const line = connect(plain.port, '127.0.0.1')
    const upgrade = 'Connection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13'
    const key = `Sec-WebSocket-Key: ${btoa('sixteen letters.')}`
    line.write(`GET ${path} HTTP/1.1\r\nHost: 127.0.0.1\r\n${upgrade}\r\n${key}\r\n\r\nno frame at all`)
    setTimeout(() => line.resetAndDestroy(), 100)
    await ended(line)
  }
  expect((await fetch(plain.origin)).status).toBe(200)
})

/** Whoever reaches a module first walks it; a community clinic sees them otherwise. */
const teams = {
  hospital: ['13811111111', '13822222222', '13833333333', '13844444444'],
  community: ['13855555555']
}

describe.concurrent.each([
  ['the local hospital, in a hurry', plain],
  ['a hospital that mixes numbers, texts and nulls', rough]
] as const)('against %s', (_, { origin }) => {
  for (const phones of Object.values(teams)) {
    const walked = new Set<string>()
    test.concurrent.for(phones)(
      '%s opens every module and its first row',
      { timeout: 360_000 },
      async (phone, { expect }) => {
        const walker = await Walker.signedIn(browser, origin, phone, origin === plain.origin)
        await walker.walkRoot()
        const modules = await walker.walkModules(name => !walked.has(name) && !!walked.add(name))
        await walker.leave()
        expect(modules).toBeGreaterThan(10)
        expect([...walker.findings]).toEqual([])
      }
    )
  }
})

import { readFileSync } from 'node:fs'
import { connect } from 'node:net'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright'
import { afterAll, describe, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { browserFlags, findBrowser } from '../../scripts/browser.mjs'
import { callControl } from '../../scripts/phone.mjs'
import { buildApp, flakyProxy, outDir, serveApp } from './server'
import { Walker } from './walker'
import { engines, openWebKit } from './webkit'

buildApp()
const [plain, mixed, browser] = await Promise.all([
  serveApp(),
  serveApp(),
  chromium.launch({ executablePath: findBrowser({ withWindows: true }), args: browserFlags })
])
await callControl(mixed.origin, 'mixTypes')
afterAll(async () => {
  await browser.close()
  plain.stop()
  mixed.stop()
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

test('a swipe across a page is no step back', async () => {
  const page = await browser.newPage({ hasTouch: true, viewport: { width: 375, height: 667 } })
  const phone = await page.context().newCDPSession(page)
  await page.goto(plain.origin)
  await page.locator('[data-window=Guide]').tap()
  const steps = () => page.evaluate((): number => history.state.steps)
  const before = await steps()
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...across: number[]) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints: across.map(x => ({ x, y: 300 })) })
  await touch('touchStart', 100)
  for (const x of [120, 160, 200, 240, 280, 320, 360]) await touch('touchMove', x)
  await touch('touchEnd')
  await page.goBack()
  expect(await steps()).toBe(before - 1)
  await page.close()
})

test('the server survives nonsense on its live connection', async () => {
  const ended = (socket: NodeJS.EventEmitter) =>
    new Promise(resolve => socket.on('error', () => {}).on('close', resolve))
  const live = `ws://127.0.0.1:${plain.port}/hospital/nonsense/live`
  for (const message of ['{"connect":5}', '{"register":{},"tags":7}', '[', 'x'.repeat(20_000_000)]) {
    const socket = new WebSocket(live).on('open', () => socket.send(message, () => socket.close()))
    await ended(socket)
  }
  for (const path of ['/hospital/nonsense/live', '/elsewhere']) {
    const socket = connect(plain.port, '127.0.0.1')
    const upgrade = 'Connection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13'
    const key = `Sec-WebSocket-Key: ${btoa('sixteen letters.')}`
    socket.write(`GET ${path} HTTP/1.1\r\nHost: 127.0.0.1\r\n${upgrade}\r\n${key}\r\n\r\nno frame at all`)
    setTimeout(() => socket.resetAndDestroy(), 100)
    await ended(socket)
  }
  expect((await fetch(plain.origin)).status).toBe(200)
})

async function signInWith({ tap, type }: Awaited<ReturnType<typeof openWebKit>>, phone: string) {
  await tap('进入禾苗台')
  await type(phone, '请输入手机号')
  await tap('获取验证码')
  const code = await vi.waitUntil(() => callControl(plain.origin, 'smsCode', phone), { timeout: 60_000 })
  await type(code, '请输入验证码')
  await tap('登录')
  // The app warns of the private tab, which can't store files.
  await tap('确定')
}

test.concurrent(
  'an iPhone signs in and keeps working although the connection loses every file once',
  { timeout: 360_000 },
  async ({ onTestFinished, skip }) => {
    skip(!engines.today.isThere, 'WebKitWebDriver and Xvfb are not installed')
    let isGood = true
    const lost = new Set<string>()
    const proxy = await flakyProxy(
      plain.origin,
      path => !isGood && /^\/assets\/.*(js|css)$/.test(path) && !lost.has(path) && !!lost.add(path)
    )
    onTestFinished(() => void proxy.stop())
    const browser = await openWebKit(proxy.origin, onTestFinished)
    const isGuarded = () => browser.run('return !!navigator.serviceWorker.controller')
    await vi.waitUntil(isGuarded, { timeout: 60_000 })
    isGood = false
    await signInWith(browser, '13800000001')
    for (const place of ['患者', '男', '检验']) await browser.tap(place)
    expect(lost.size).toBeGreaterThan(5)
  }
)

test.concurrent(
  "in a chat program's browser on an iPhone, which has no service worker, a retry loads the lost files",
  { timeout: 360_000 },
  async ({ onTestFinished, skip }) => {
    skip(!engines.today.isThere, 'WebKitWebDriver and Xvfb are not installed')
    let isGood = false
    const proxy = await flakyProxy(
      plain.origin,
      path => path === '/local-files.js' || (!isGood && /^\/assets\/(?!start|rolldown)/.test(path))
    )
    onTestFinished(() => void proxy.stop())
    const browser = await openWebKit(proxy.origin, onTestFinished)
    const home = signInWith(browser, '13800000003')
    await vi.waitUntil(() => browser.run('return document.querySelector(".page-trouble")'), {
      timeout: 60_000
    })
    isGood = true
    await browser.tap('重试')
    await home
  }
)

test.concurrent.for([
  ['today', '13800008002'],
  ['iOS 16', '13800006012']
] as const)(
  'WebKit, the browser of iPhones, opens the main pages: %s',
  { timeout: 360_000 },
  async ([engine, phone], { onTestFinished, skip }) => {
    skip(!engines[engine].isThere, `${engines[engine].driver} is not installed`)
    const browser = await openWebKit(plain.origin, onTestFinished, engine)
    const { tap, type, back, followLink, run } = browser
    await signInWith(browser, phone)

    for (const place of ['患者', '男', '检验']) await tap(place)
    // More steps back than there are windows. By itself, the browser would then leave the app.
    for (let step = 0; step < 4; step++) await back()
    for (const place of ['首页', '危急值', '历史']) await tap(place)
    for (let step = 0; step < 2; step++) await back()

    // A tap on the title after a step back within an outside page must not make WebKit reload the whole app.
    for (const place of ['全景视图', '患者全景视图']) await tap(place)
    const length = await run('self.isSameApp = true; return history.length')
    await followLink()
    await vi.waitUntil(async () => (await run('return history.length')) > length, { timeout: 60_000 })
    await run('history.back()')
    for (const place of ['患者全景视图', '返回', '首页']) await tap(place)
    expect(await run('return self.isSameApp')).toBe(true)

    for (const place of ['全部', '移动诊间', '复诊配药', '接诊中', '聊天']) await tap(place)
    await type('餐后服用', '消息')
    // The picture button returns once the text is sent.
    for (const place of ['提交', '发送图片']) await tap(place)
  }
)

/** In a team, the first account that reaches a module tests it. A community clinic has its own views of modules. */
const teams = {
  hospital: ['13811111111', '13822222222', '13833333333', '13844444444'],
  community: ['13855555555']
}

describe.concurrent.each([
  ['the local hospital, with double taps', plain],
  ['a hospital without https that mixes numbers, texts and nulls', mixed]
] as const)('against %s', (_, { origin }) => {
  for (const phones of Object.values(teams)) {
    const walked = new Set<string>()
    test.concurrent.for(phones)(
      '%s opens every module and its first row',
      { timeout: 360_000 },
      async (phone, { expect }) => {
        const walker = await Walker.signedIn(browser, origin, phone, origin === plain.origin)
        await walker.walkRoot()
        const moduleCount = await walker.walkModules(place => !walked.has(place) && !!walked.add(place))
        await walker.leave()
        expect(moduleCount).toBeGreaterThan(10)
        expect([...walker.findings]).toEqual([])
      }
    )
  }
})

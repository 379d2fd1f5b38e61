import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { existsSync } from 'node:fs'
import { vi } from 'vitest'
import { hasCommand } from '../../scripts/browser.mjs'
import { freePort } from './server'

/** Finds the button, title or field with this text or name. Scrolls to it instead while it is covered or moving. */
function seek(text: string) {
  const isCalled = (one: Element) =>
    [one.textContent?.trim(), one.getAttribute('placeholder'), one.ariaLabel].includes(text)
  const isFree = (one: Element) => {
    const { left, top, width, height } = one.getBoundingClientRect()
    const hit = document.elementFromPoint(left + width / 2, top + height / 2)
    return one.contains(hit) && !one.closest('.window')?.getAnimations().length
  }
  const controls = [...document.querySelectorAll('button, h1, input, textarea')]
  const fitting = controls.filter(one => [one, ...one.querySelectorAll('*')].some(isCalled))
  const free = fitting.find(isFree)
  if (!free) fitting.at(-1)?.scrollIntoView({ block: 'nearest' })
  return free
}

type AtEnd = (stop: () => void) => void

async function screenFor(atEnd: AtEnd) {
  const screen = spawn('Xvfb', ['-displayfd', '1'], { stdio: ['ignore', 'pipe', 'ignore'] })
  atEnd(() => screen.kill())
  const [display] = await once(screen.stdout, 'data')
  return { DISPLAY: `:${String(display).trim()}` }
}

const oldBrowser = '/usr/lib/x86_64-linux-gnu/wpe-webkit-1.1/MiniBrowser'
/** The WebKit of today's iPhones, and that of iOS 16, the last system for some older ones. */
export const engines = {
  today: {
    driver: 'WebKitWebDriver',
    isThere: hasCommand('WebKitWebDriver') && hasCommand('Xvfb'),
    options: {}
  },
  'iOS 16': {
    driver: 'WPEWebDriver',
    isThere: hasCommand('WPEWebDriver') && existsSync(oldBrowser),
    // Ends the browser with its driver, which it would otherwise outlive.
    options: {
      'wpe:browserOptions': {
        binary: '/usr/bin/setpriv',
        args: ['--pdeathsig', 'KILL', oldBrowser, '--automation', '--headless']
      }
    }
  }
}

/** Opens a private tab of WebKit on a virtual screen. */
export async function openWebKit(url: string, atEnd: AtEnd, engine: keyof typeof engines = 'today') {
  const { driver: program, options } = engines[engine]
  const drawing =
    engine === 'today' ? await screenFor(atEnd) : { EGL_PLATFORM: 'surfaceless', LIBGL_ALWAYS_SOFTWARE: '1' }
  const port = await freePort()
  const driver = spawn(program, [`--port=${port}`], { env: { ...process.env, ...drawing }, stdio: 'ignore' })
  atEnd(() => driver.kill())

  let session = `http://127.0.0.1:${port}/session`
  async function command(path: string, content = {}) {
    const answer = await fetch(session + path, { method: 'POST', body: JSON.stringify(content) })
    const { value } = await answer.json()
    if (!answer.ok) throw new Error(`${value.error} ${value.message}`)
    return value
  }
  const withRetries = <T>(work: () => Promise<T>) => vi.waitFor(work, { timeout: 60_000, interval: 100 })
  const run = (script: string, ...args: string[]) => command('/execute/sync', { script, args })
  const use = (text: string, action: string, content?: object) =>
    withRetries(async () => {
      const found = await run(`return (${seek})(...arguments)`, text)
      if (!found) throw new Error(`No "${text}" in ${await run('return document.body.innerText')}`)
      await command(`/element/${Object.values(found)[0]}/${action}`, content)
    })

  /** Taps the first link of an outside page. A script's tap might come too early to add a step to the history. */
  async function followLink() {
    await withRetries(() => command('/frame', { id: 0 }))
    const link = await withRetries(() => command('/element', { using: 'css selector', value: 'a' }))
    await command(`/element/${Object.values(link)[0]}/click`)
    await command('/frame', { id: null })
  }

  const { sessionId, capabilities } = await withRetries(() =>
    command('', { capabilities: { alwaysMatch: options } })
  )
  session += `/${sessionId}`
  if (capabilities.setWindowRect) await command('/window/rect', { width: 450, height: 760 })
  await command('/url', { url })
  return {
    tap: (text: string) => use(text, 'click'),
    type: (text: string, field: string) => use(field, 'value', { text }),
    back: () => command('/back'),
    followLink,
    run
  }
}

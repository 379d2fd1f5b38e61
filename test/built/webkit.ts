import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { vi } from 'vitest'
import { freePort } from './server'

/** The button, title or field with this text or name, once it lies free and still. Otherwise it is brought into sight. */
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

/** A private tab of WebKit, on a screen that nobody sees. */
export async function openWebKit(url: string, atEnd: (stop: () => void) => void) {
  const screen = spawn('Xvfb', ['-displayfd', '1'], { stdio: ['ignore', 'pipe', 'ignore'] })
  atEnd(() => screen.kill())
  const [display] = await once(screen.stdout, 'data')
  const env = { ...process.env, DISPLAY: `:${String(display).trim()}` }
  const port = await freePort()
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' })
  atEnd(() => driver.kill())

  let session = `http://127.0.0.1:${port}/session`
  async function order(path: string, content = {}) {
    const answer = await fetch(session + path, { method: 'POST', body: JSON.stringify(content) })
    const { value } = await answer.json()
    if (!answer.ok) throw new Error(`${value.error} ${value.message}`)
    return value
  }
  const patiently = <T>(work: () => Promise<T>) => vi.waitFor(work, { timeout: 60_000, interval: 100 })
  const run = (script: string, ...args: string[]) => order('/execute/sync', { script, args })
  const use = (text: string, action: string, content?: object) =>
    patiently(async () => {
      const found = await run(`return (${seek})(...arguments)`, text)
      if (!found) throw new Error(`No "${text}" in ${await run('return document.body.innerText')}`)
      await order(`/element/${Object.values(found)[0]}/${action}`, content)
    })

  const { sessionId } = await patiently(() => order('', { capabilities: {} }))
  session += `/${sessionId}`
  await order('/window/rect', { width: 450, height: 760 })
  await order('/url', { url })
  return {
    tap: (text: string) => use(text, 'click'),
    type: (text: string, field: string) => use(field, 'value', { text }),
    back: () => order('/back'),
    run
  }
}

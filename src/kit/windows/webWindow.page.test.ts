import { defineComponent, h } from 'vue'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { cdp, page as screen } from 'vitest/browser'
import { confirm, dialogs } from '@/shell/dialogs'
import { usePage, type Page } from '@/shell/page'
import { openWindow, topWindow, windows } from '@/shell/windows'
import ModelHeader from '../header/ModelHeader.vue'
import { showPage } from '../testing'
import { webWindow } from './webWindow'

const open = () => windows.map(({ name }) => name).join()
const outside = () => document.querySelector('iframe')
const address = (page: string) => `${location.origin}/icon-192.png?${page}`
let loads = 0
document.addEventListener('load', ({ target }) => target === outside() && loads++, true)

/** A page from outside, above another window of the app. */
let page: Page
let answer: (address: string) => void
const web = defineComponent(() => {
  page = usePage()
  const header = webWindow({ frame: 'Web_frm', address: new Promise(resolve => (answer = resolve)) })
  return () => h(ModelHeader, { header })
})
beforeEach(async () => {
  showPage(
    { render: () => null },
    { 'html/Area/Web_win': web, 'html/Area/Below_win': { render: () => null } }
  )
  document.body.click()
  openWindow({ page: 'html/Area/Below_win' })
  openWindow({ page: 'html/Area/Web_win', pageParam: { title: '转诊' } })
  await expect.element(screen.getByRole('button', { name: '返回' })).toBeVisible()
  await loading(() => answer(address('first')))
})

async function loading(step: () => unknown) {
  const before = loads
  await step()
  await expect.poll(() => loads).toBe(before + 1)
}
const follow = (link: string) => loading(() => (outside()!.contentWindow!.location.href = address(link)))

const ways = {
  返回: () => screen.getByRole('button', { name: '返回' }).click(),
  key: () => history.back()
}

test('the outside page shows below the header once its address is known', () => {
  expect(outside()!.src).toBe(address('first'))
  expect(outside()!.getBoundingClientRect().top).toBe(46)
})

test('a question of the outside page is shown', async () => {
  const asked: string[] = []
  await cdp().send('Page.enable')
  cdp().on('Page.javascriptDialogOpening', ({ message }) => asked.push(message))
  outside()!.contentWindow!.location.href = 'data:text/html,<script>confirm("Send?")</script>'
  await expect.poll(() => asked).toEqual(['Send?'])
})

test.each<(keyof typeof ways)[]>([
  ['返回', '返回', '返回'],
  ['key', 'key', 'key'],
  ['返回', 'key', '返回'],
  ['key', '返回', 'key']
])('%s, %s and %s go back through the outside pages, then close only their window', async (...steps) => {
  await follow('second')
  await follow('third')
  await loading(ways[steps[0]])
  await loading(ways[steps[1]])
  expect(open()).toBe('root,Below_win,Web_win')
  await ways[steps[2]]()
  await expect.poll(open).toBe('root,Below_win')
  await ways.key()
  await expect.poll(open).toBe('root')
})

test.each(['返回', 'key'] as const)(
  'an outside page that leads forward again by itself is closed by the second %s',
  async way => {
    await follow('second')
    await loading(ways[way])
    await follow('second')
    expect(open()).toBe('root,Below_win,Web_win')
    await ways[way]()
    await expect.poll(open).toBe('root,Below_win')
    await ways.key()
    await expect.poll(open).toBe('root')
  }
)

test.each([
  ['adds a history entry', "history.pushState(1, '')", 0],
  ['steps forward', 'history.forward()', 11_000]
])('an outside page that %s after every step back is closed by the second 返回', async (_, step, later) => {
  const guard = `<script>history.pushState(1, ''); onpopstate = () => { ${step}; parent.postMessage(history.state, '*') }</script>`
  await loading(() => (outside()!.contentWindow!.location.href = `data:text/html,${guard}`))
  const isThereAgain = new Promise<void>(resolve =>
    addEventListener('message', ({ data }) => data === 1 && resolve())
  )
  const hides = new AbortController()
  onTestFinished(() => hides.abort())
  // Hides loads: browsers may report one that didn't happen.
  const options = { capture: true, signal: hides.signal }
  if (later) document.addEventListener('load', event => event.stopPropagation(), options)
  await ways.返回()
  await isThereAgain
  const now = performance.now.bind(performance)
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now() + later)
  onTestFinished(() => clock.mockRestore())
  await ways.返回()
  await expect.poll(open).toBe('root,Below_win')
})

test('a second 返回 while the previous outside page loads does not close the window', async () => {
  await follow('second')
  const button = screen.getByRole('button', { name: '返回' }).element() as HTMLElement
  await loading(() => {
    button.click()
    button.click()
  })
  expect(open()).toBe('root,Below_win,Web_win')
})

test('an outside page that loads late, below other windows, does not take their back key', async () => {
  for (const name of ['Call_win', 'Record_win']) openWindow({ page: 'html/Area/Below_win', name })
  await follow('second')
  const before = loads
  for (const left of ['root,Below_win,Web_win,Call_win', 'root,Below_win,Web_win']) {
    await ways.key()
    await expect.poll(open).toBe(left)
  }
  expect(loads).toBe(before)
  await loading(ways.key)
  expect(open()).toBe('root,Below_win,Web_win')
})

test('a button for the previous outside page does nothing on the first one', async () => {
  const stepBack = () => {
    document.body.click()
    page.historyBack('Web_frm')
  }
  await follow('second')
  await loading(stepBack)
  const { steps } = history.state
  const seen: number[] = []
  addEventListener('popstate', ({ state }) => seen.push(state.steps))
  stepBack()
  await expect.poll(() => seen).toEqual([steps, steps - 1, steps])
  await follow('third')
  await loading(ways.key)
  expect(open()).toBe('root,Below_win,Web_win')
})

test('a dialog or window that opens by itself above the outside page is closed first, and the page stays', async () => {
  const above = () => [dialogs.length, open()]
  await follow('second')
  await follow('third')
  await loading(ways.返回)
  void confirm({ text: '恢复？' })
  await expect.element(screen.getByText('恢复？')).toBeVisible()
  await ways.key()
  await expect.poll(above).toEqual([0, 'root,Below_win,Web_win'])
  openWindow({ page: 'html/Area/Below_win', name: 'Call_win', isUrgent: true })
  await expect.poll(() => document.querySelectorAll('section.window').length).toBe(4)
  const before = loads
  await ways.key()
  await expect.poll(above).toEqual([0, 'root,Below_win,Web_win'])
  expect(loads).toBe(before)
  await loading(ways.key)
})

test('the key does nothing to the page below a sign-in, however often it is pressed', async () => {
  await follow('second')
  openWindow({ page: 'html/Area/Below_win', name: 'Login_win', isUrgent: true, swipeBack: false })
  const stay = vi.fn()
  topWindow().back = stay
  await expect.poll(() => document.querySelectorAll('section.window').length).toBe(4)
  for (const times of [1, 2, 3]) {
    await ways.key()
    await expect.poll(() => stay.mock.calls.length).toBe(times)
  }
})

test('the back key works at once after 返回 has closed an outside page with its whole history', async () => {
  page.onBack(() => page.closeWindow())
  await follow('second')
  await follow('third')
  await ways.返回()
  await expect.poll(open).toBe('root,Below_win')
  openWindow({ page: 'html/Area/Below_win', name: 'Other_win' })
  for (const left of ['root,Below_win', 'root']) {
    await ways.key()
    await expect.poll(open).toBe(left)
  }
})

test('a link that is still loading when the window closes leaves no history entry', async () => {
  outside()!.contentWindow!.location.href = address('second')
  page.closeWindow()
  await expect.poll(() => document.querySelectorAll('section.window').length).toBe(2)
  await ways.key()
  await expect.poll(open).toBe('root')
})

test('an outside page that has filled the browser history is closed from its first entry', async () => {
  for (let i = 0; i < 50; i++) await follow(`${i}`)
  await loading(() => history.go(1 - history.length))
  await ways.返回()
  await expect.poll(open).toBe('root,Below_win')
})

test('an outside page is closed although the browser has dropped the entry where it began', async () => {
  for (let i = 0; i < 8; i++) {
    openWindow({ page: 'html/Area/Below_win', name: 'Call_win' })
    await expect.poll(() => document.querySelectorAll('section.window').length).toBe(4)
    document.body.click()
    await ways.key()
    await expect.poll(open).toBe('root,Below_win,Web_win')
  }
  await ways.返回()
  await expect.poll(open).toBe('root,Below_win')
})

import { defineComponent, h } from 'vue'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { cdp, page as screen } from 'vitest/browser'
import { confirm, dialogs } from '@/shell/dialogs'
import { usePage, type Page } from '@/shell/page'
import { openWindow, topWindow, windows } from '@/shell/windows'
import ModelHeader from '../header/ModelHeader.vue'
import { showPage } from '../testing'
import { useWebWindow } from './useWebWindow'

const openWindowNames = () => windows.map(({ name }) => name).join()
const outsideFrame = () => document.querySelector('iframe')
const addressOf = (page: string) => `${location.origin}/icon-192.png?${page}`
let loadCount = 0
document.addEventListener('load', ({ target }) => target === outsideFrame() && loadCount++, true)

/** A page from outside, above another window of the app. */
let page: Page
let resolveAddress: (address: string) => void
const webPage = defineComponent(() => {
  page = usePage()
  const header = useWebWindow({
    frameName: 'Web_frm',
    address: new Promise(resolve => (resolveAddress = resolve))
  })
  return () => h(ModelHeader, { header })
})
beforeEach(async () => {
  showPage(
    { render: () => null },
    { 'html/Area/Web_win': webPage, 'html/Area/Below_win': { render: () => null } }
  )
  document.body.click()
  openWindow({ page: 'html/Area/Below_win' })
  openWindow({ page: 'html/Area/Web_win', pageParam: { title: '转诊' } })
  await expect.element(screen.getByRole('button', { name: '返回' })).toBeVisible()
  await untilLoaded(() => resolveAddress(addressOf('first')))
})

async function untilLoaded(step: () => unknown) {
  const previousCount = loadCount
  await step()
  await expect.poll(() => loadCount).toBe(previousCount + 1)
}
const followLink = (linkedPage: string) =>
  untilLoaded(() => (outsideFrame()!.contentWindow!.location.href = addressOf(linkedPage)))

const waysBack = {
  返回: () => screen.getByRole('button', { name: '返回' }).click(),
  key: () => history.back()
}

test('the outside page shows below the header once its address is known', () => {
  expect(outsideFrame()!.src).toBe(addressOf('first'))
  expect(outsideFrame()!.getBoundingClientRect().top).toBe(46)
})

test('a question of the outside page is shown', async () => {
  const questions: string[] = []
  await cdp().send('Page.enable')
  cdp().on('Page.javascriptDialogOpening', ({ message }) => questions.push(message))
  outsideFrame()!.contentWindow!.location.href = 'data:text/html,<script>confirm("Send?")</script>'
  await expect.poll(() => questions).toEqual(['Send?'])
})

test.each<(keyof typeof waysBack)[]>([
  ['返回', '返回', '返回'],
  ['key', 'key', 'key'],
  ['返回', 'key', '返回'],
  ['key', '返回', 'key']
])('%s, %s and %s go back through the outside pages, then close only their window', async (...steps) => {
  await followLink('second')
  await followLink('third')
  await untilLoaded(waysBack[steps[0]])
  await untilLoaded(waysBack[steps[1]])
  expect(openWindowNames()).toBe('root,Below_win,Web_win')
  await waysBack[steps[2]]()
  await expect.poll(openWindowNames).toBe('root,Below_win')
  await waysBack.key()
  await expect.poll(openWindowNames).toBe('root')
})

test.each(['返回', 'key'] as const)(
  'an outside page that leads forward again by itself is closed by the second %s',
  async wayBack => {
    await followLink('second')
    await untilLoaded(waysBack[wayBack])
    await followLink('second')
    expect(openWindowNames()).toBe('root,Below_win,Web_win')
    await waysBack[wayBack]()
    await expect.poll(openWindowNames).toBe('root,Below_win')
    await waysBack.key()
    await expect.poll(openWindowNames).toBe('root')
  }
)

test.each([
  ['adds a history entry', "history.pushState(1, '')", 0],
  ['steps forward', 'history.forward()', 11_000]
])('an outside page that %s after every step back is closed by the second 返回', async (_, step, delay) => {
  const trapMarkup = `<script>history.pushState(1, ''); onpopstate = () => { ${step}; parent.postMessage(history.state, '*') }</script>`
  await untilLoaded(() => (outsideFrame()!.contentWindow!.location.href = `data:text/html,${trapMarkup}`))
  const whenThereAgain = new Promise<void>(resolve =>
    addEventListener('message', ({ data }) => data === 1 && resolve())
  )
  const abortController = new AbortController()
  onTestFinished(() => abortController.abort())
  // Hides loads: browsers may report one that didn't happen.
  const options = { capture: true, signal: abortController.signal }
  if (delay) document.addEventListener('load', event => event.stopPropagation(), options)
  await waysBack.返回()
  await whenThereAgain
  const realNow = performance.now.bind(performance)
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => realNow() + delay)
  onTestFinished(() => clock.mockRestore())
  await waysBack.返回()
  await expect.poll(openWindowNames).toBe('root,Below_win')
})

test('a second 返回 while the previous outside page loads does not close the window', async () => {
  await followLink('second')
  const button = screen.getByRole('button', { name: '返回' }).element() as HTMLElement
  await untilLoaded(() => {
    button.click()
    button.click()
  })
  expect(openWindowNames()).toBe('root,Below_win,Web_win')
})

test('an outside page that loads late, below other windows, does not take their back key', async () => {
  for (const name of ['Call_win', 'Record_win']) openWindow({ page: 'html/Area/Below_win', name })
  await followLink('second')
  const previousCount = loadCount
  for (const remainingWindows of ['root,Below_win,Web_win,Call_win', 'root,Below_win,Web_win']) {
    await waysBack.key()
    await expect.poll(openWindowNames).toBe(remainingWindows)
  }
  expect(loadCount).toBe(previousCount)
  await untilLoaded(waysBack.key)
  expect(openWindowNames()).toBe('root,Below_win,Web_win')
})

test('a button for the previous outside page does nothing on the first one', async () => {
  const stepBack = () => {
    document.body.click()
    page.historyBack('Web_frm')
  }
  await followLink('second')
  await untilLoaded(stepBack)
  const { steps } = history.state
  const seenSteps: number[] = []
  addEventListener('popstate', ({ state }) => seenSteps.push(state.steps))
  stepBack()
  await expect.poll(() => seenSteps).toEqual([steps, steps - 1, steps])
  await followLink('third')
  await untilLoaded(waysBack.key)
  expect(openWindowNames()).toBe('root,Below_win,Web_win')
})

test('a dialog or window that opens by itself above the outside page is closed first, and the page stays', async () => {
  const openLayers = () => [dialogs.length, openWindowNames()]
  await followLink('second')
  await followLink('third')
  await untilLoaded(waysBack.返回)
  void confirm({ text: '恢复？' })
  await expect.element(screen.getByText('恢复？')).toBeVisible()
  await waysBack.key()
  await expect.poll(openLayers).toEqual([0, 'root,Below_win,Web_win'])
  openWindow({ page: 'html/Area/Below_win', name: 'Call_win', isUrgent: true })
  await expect.poll(() => document.querySelectorAll('section.window').length).toBe(4)
  const previousCount = loadCount
  await waysBack.key()
  await expect.poll(openLayers).toEqual([0, 'root,Below_win,Web_win'])
  expect(loadCount).toBe(previousCount)
  await untilLoaded(waysBack.key)
})

test('the key does nothing to the page below a sign-in, however often it is pressed', async () => {
  await followLink('second')
  openWindow({ page: 'html/Area/Below_win', name: 'Login_win', isUrgent: true, swipeBack: false })
  const stay = vi.fn()
  topWindow().onBack = stay
  await expect.poll(() => document.querySelectorAll('section.window').length).toBe(4)
  for (const times of [1, 2, 3]) {
    await waysBack.key()
    await expect.poll(() => stay.mock.calls.length).toBe(times)
  }
})

test('the back key works at once after 返回 has closed an outside page with its whole history', async () => {
  page.onBack(() => page.closeWindow())
  await followLink('second')
  await followLink('third')
  await waysBack.返回()
  await expect.poll(openWindowNames).toBe('root,Below_win')
  openWindow({ page: 'html/Area/Below_win', name: 'Other_win' })
  for (const remainingWindows of ['root,Below_win', 'root']) {
    await waysBack.key()
    await expect.poll(openWindowNames).toBe(remainingWindows)
  }
})

test('a link that is still loading when the window closes leaves no history entry', async () => {
  outsideFrame()!.contentWindow!.location.href = addressOf('second')
  page.closeWindow()
  await expect.poll(() => document.querySelectorAll('section.window').length).toBe(2)
  await waysBack.key()
  await expect.poll(openWindowNames).toBe('root')
})

test('an outside page that has filled the browser history is closed from its first entry', async () => {
  for (let i = 0; i < 50; i++) await followLink(`${i}`)
  await untilLoaded(() => history.go(1 - history.length))
  await waysBack.返回()
  await expect.poll(openWindowNames).toBe('root,Below_win')
})

test('an outside page is closed although the browser has dropped the entry where it began', async () => {
  for (let i = 0; i < 8; i++) {
    openWindow({ page: 'html/Area/Below_win', name: 'Call_win' })
    await expect.poll(() => document.querySelectorAll('section.window').length).toBe(4)
    document.body.click()
    await waysBack.key()
    await expect.poll(openWindowNames).toBe('root,Below_win,Web_win')
  }
  await waysBack.返回()
  await expect.poll(openWindowNames).toBe('root,Below_win')
})

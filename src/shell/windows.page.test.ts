import { defineComponent, h, nextTick, onMounted, onUnmounted, reactive, type Component } from 'vue'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { cdp, page as screen } from 'vitest/browser'
import type { ServiceValue } from '@/script/serviceValue'
import { startShell } from '.'
import { countListeners, onEvent, sendEvent } from './events'
import { usePage, type Page } from './page'
import { PLACEHOLDER_ADDRESS, registerPages } from './registry'
import {
  closeWindowsAbove,
  closeWindow,
  unusedWindowName,
  isWindowOpen,
  openWindow,
  callPageFunction,
  windows,
  type WindowOptions
} from './windows'

let app: ReturnType<typeof startShell>
/** The page objects by address, the newest last. Tests act through them. */
const pagesByAddress: Record<string, Page[]> = {}

/** A page that shows what it was given and counts its taps. */
const plainPage = (address: string, setup?: (page: Page) => void): Component =>
  defineComponent(() => {
    const page = usePage()
    ;(pagesByAddress[address] ??= []).push(page)
    setup?.(page)
    const state = reactive({ taps: 0 })
    return () =>
      h(
        'button',
        { onClick: () => state.taps++ },
        `${address} ${JSON.stringify(page.pageParam)} ${state.taps}`
      )
  })

const open = (options: Omit<WindowOptions, 'name'> & { name?: string }) =>
  openWindow({ name: options.page, animation: 'none', ...options })
const newestPage = (address: string) => pagesByAddress[address].at(-1)!
const windowNames = () => windows.map(window => window.name)
const pageButton = (text: string) => screen.getByRole('button', { name: text, exact: true })

beforeEach(async () => {
  for (const address of Object.keys(pagesByAddress)) delete pagesByAddress[address]
  registerPages(Object.fromEntries(['root', 'A', 'B', 'C'].map(address => [address, plainPage(address)])))
  const element = document.createElement('div')
  document.body.append(element)
  app = startShell(element, { page: 'root' })
  await expect.element(pageButton('root {} 0')).toBeVisible()
})
afterEach(() => {
  app.unmount()
  document.body.replaceChildren()
})

test('an open window opened again comes to the top with its content, or afresh for other parameters', async () => {
  open({ page: 'A', pageParam: { patient: 1 } })
  await pageButton('A {"patient":1} 0').click()
  newestPage('A').pageParam.list = []
  open({ page: 'B' })
  await expect.element(pageButton('B {} 0')).toBeVisible()

  open({ page: 'A', pageParam: { patient: 1 } })
  expect(windowNames()).toEqual(['root', 'B', 'A'])
  await expect.element(pageButton('A {"patient":1} 1')).toBeVisible()

  open({ page: 'A', pageParam: { patient: 2 } })
  await expect.element(pageButton('A {"patient":2} 0')).toBeVisible()
  await pageButton('A {"patient":2} 0').click()
  open({ page: 'A', pageParam: { patient: 2 }, reload: true })
  await expect.element(pageButton('A {"patient":2} 0')).toBeVisible()

  open({ page: 'B', name: 'A' })
  expect(windowNames()).toEqual(['root', 'B', 'A', 'A'])
})

test('windows close by name from the top, and the first one never', () => {
  for (const name of ['X', 'Y', 'X', 'Z'])
    open({ name, page: name === 'X' && !isWindowOpen('X') ? 'A' : 'B' })
  expect(windowNames()).toEqual(['root', 'X', 'Y', 'X', 'Z'])
  expect(closeWindowsAbove('not open')).toBe(false)
  expect(closeWindowsAbove('X')).toBe(true)
  expect(windowNames()).toEqual(['root', 'X', 'Y', 'X'])
  closeWindow('X')
  closeWindow('root')
  expect(windowNames()).toEqual(['root', 'X', 'Y'])
})

test('a page that closes its window twice closes no other', async () => {
  open({ page: 'A' })
  open({ page: 'B' })
  await expect.element(pageButton('B {} 0')).toBeVisible()
  newestPage('B').closeWindow()
  newestPage('B').goBack()
  expect(windowNames()).toEqual(['root', 'A'])
})

test('an event reaches all current listeners as a copy, even from a page that closes at once', async () => {
  const received = vi.fn()
  registerPages({ late: plainPage('late', page => page.on('ydzj_shezhi_keshi', () => received('late'))) })
  open({ page: 'A' })
  await expect.element(pageButton('A {} 0')).toBeVisible()
  const sender = newestPage('A')
  sender.on('ydzj_shezhi_keshi', payload => received('sender', payload))
  newestPage('root').on('ydzj_shezhi_keshi', (payload, from) => {
    received('root', payload, from.windowName)
    payload.mess.KeShiMC = 'changed'
  })

  const mess = { KeShiID: 1, KeShiMC: null as ServiceValue, PinYinMa: '' }
  sender.send('ydzj_shezhi_keshi', { mess })
  mess.KeShiMC = 'later'
  open({ page: 'late' })
  expect(received).not.toHaveBeenCalled()
  await expect.element(pageButton('late {} 0')).toBeVisible()
  expect(received.mock.calls).toEqual([
    ['sender', { mess: { KeShiID: 1, KeShiMC: null, PinYinMa: '' } }],
    ['root', { mess: { KeShiID: 1, KeShiMC: 'changed', PinYinMa: '' } }, 'A']
  ])

  received.mockClear()
  newestPage('late').send('ydzj_shezhi_keshi', { mess })
  newestPage('late').closeWindow()
  await expect.poll(() => received).toHaveBeenCalledWith('root', expect.anything(), 'late')
  expect(received).not.toHaveBeenCalledWith('late')
})

test('events arrive in the order of sending', async () => {
  const order: string[] = []
  const stopListeners = [
    onEvent('ydzj_S_refresh', () => (order.push('one'), sendEvent('ydzj_A_refresh'))),
    onEvent('ydzj_O_refresh', () => order.push('two'))
  ]
  stopListeners.push(onEvent('ydzj_A_refresh', () => order.push('three')))
  sendEvent('ydzj_S_refresh')
  sendEvent('ydzj_O_refresh')
  await expect.poll(() => order).toEqual(['one', 'two', 'three'])
  for (const stop of stopListeners) stop()
})

test('a frame that is still loading gets the events of its window later, once and in order', async () => {
  const received: unknown[] = []
  const slowPage = plainPage('Slow', page => {
    page.on('changeCareLevel', ({ type }) => received.push(type))
    page.on('selectYaoPing', ({ str }) => received.push(str))
    page.send('selectYaoPing', { str: 'its own' })
  })
  let finishLoading = () => {}
  const whenLoaded = new Promise<void>(resolve => (finishLoading = resolve))
  registerPages({ Slow: () => whenLoaded.then(() => ({ default: slowPage })) })
  open({ page: 'A' })
  await expect.element(pageButton('A {} 0')).toBeVisible()
  newestPage('A').openFrame({ page: 'Slow' })
  newestPage('A').send('selectYaoPing', { str: 'with the opening' })
  await expect.poll(() => document.querySelector('[data-page=Slow]')).not.toBeNull()
  for (const str of ['周', '周建', '周']) newestPage('A').send('selectYaoPing', { str })
  newestPage('root').send('selectYaoPing', { str: 'of another window' })
  newestPage('A').send('changeCareLevel', { type: '一级护理' })
  finishLoading()
  await expect.element(pageButton('Slow {} 0')).toBeVisible()
  expect(received).toEqual(['its own', '周建', '周', '一级护理'])
})

test('a frame opened by a page of a group shows only together with that page', async () => {
  registerPages({ tabs: plainPage('tabs') })
  open({ page: 'tabs' })
  await expect.element(pageButton('tabs {} 0')).toBeVisible()
  const shownFrames = vi.fn()
  const group = newestPage('tabs').openGroup({
    name: 'G',
    y: 50,
    preload: 1,
    onShow: shownFrames,
    frames: [
      { name: 'twin', page: 'A', pageParam: { n: 1 } },
      { name: 'twin', page: 'A', pageParam: { n: 2 } },
      { name: 'last', page: 'B' }
    ]
  })
  await pageButton('A {"n":1} 0').click()
  await expect.poll(() => pagesByAddress.A?.length).toBe(2)
  expect(pagesByAddress.B).toBeUndefined()

  pagesByAddress.A![1].openFrame({ name: 'sheet', page: 'C', y: 200 })
  await expect.poll(() => pagesByAddress.C?.length).toBe(1)
  newestPage('tabs').showFrame('sheet')
  expect(pageButton('C {} 0').query()).toBeNull()

  group.setIndex(1)
  await expect.element(pageButton('C {} 0')).toBeVisible()
  await expect.element(pageButton('A {"n":2} 0')).toBeVisible()
  expect(shownFrames.mock.calls).toEqual([[1, 'twin']])
  group.setIndex(7)
  expect(group.index).toBe(1)
  group.setIndex(0)
  await expect.element(pageButton('A {"n":1} 1')).toBeVisible()
  expect(pageButton('C {} 0').query()).toBeNull()

  expect(pagesByAddress.A![0].isFrameShown('sheet')).toBe(false)
  pagesByAddress.A![0].openFrame({ name: 'sheet', page: 'C', y: 200 })
  await expect.element(pageButton('C {} 0')).toBeVisible()
})

test('a frame opened again moves to its new position and keeps its content', async () => {
  const root = newestPage('root')
  root.openFrame({ name: 'F', page: 'A', y: 100, h: 100 })
  await pageButton('A {} 0').click()
  root.hideFrame('F')
  await expect.poll(() => pageButton('A {} 1').query()).toBeNull()
  root.openFrame({ name: 'F', page: 'A', y: 300, h: 100, pageParam: { ignored: true } })
  await expect.element(pageButton('A {} 1')).toBeVisible()
  expect(pageButton('A {} 1').element().getBoundingClientRect().top).toBeGreaterThanOrEqual(300)
  newestPage('A').closeFrame()
  await expect.poll(() => pagesByAddress.A!.at(-1)!.closed).toBe(true)
})

test('a group or frame closed and opened again at once starts afresh', async () => {
  const root = newestPage('root')
  const show = (n: number) => {
    root.openGroup({ name: 'G', y: 50, frames: [{ page: 'A', pageParam: { n } }] })
    root.closeFrame('B')
    root.openFrame({ page: 'B', pageParam: { n }, y: 300 })
  }
  show(1)
  await pageButton('A {"n":1} 0').click()
  await pageButton('B {"n":1} 0').click()
  show(2)
  await expect.element(pageButton('A {"n":2} 0')).toBeVisible()
  await expect.element(pageButton('B {"n":2} 0')).toBeVisible()
  expect(newestPage('A').visible).toBe(true)
})

test('a page has its element as soon as it is mounted', async () => {
  const elements: Element[] = []
  registerPages({ tall: plainPage('tall', page => onMounted(() => elements.push(page.element))) })
  open({ page: 'tall' })
  await expect.element(pageButton('tall {} 0')).toBeVisible()
  expect(elements).toEqual([newestPage('tall').element])
  expect(elements[0]).toBeInstanceOf(HTMLElement)
})

test('functions of other pages can be called while their window is open', async () => {
  open({ page: 'A' })
  await expect.element(pageButton('A {} 0')).toBeVisible()
  const saved = vi.fn()
  newestPage('A').exposeFunction('save', saved)
  callPageFunction('A', '', 'save', { text: '好' })
  expect(saved).toHaveBeenCalledWith({ text: '好' })
  callPageFunction('A', '', 'unknown')
  closeWindow('A')
  callPageFunction('A', '', 'save')
  expect(saved).toHaveBeenCalledTimes(1)
})

test('a page that is missing or breaks shows a message and a way back', async () => {
  registerPages({
    broken: plainPage('broken', () => {
      throw new Error('on purpose')
    })
  })
  for (const [address, words] of [
    ['nowhere', '该页面暂不可用'],
    ['broken', '页面加载失败']
  ]) {
    open({ page: address! })
    await expect.element(screen.getByText(words!)).toBeVisible()
    await screen.getByRole('button', { name: '返回' }).click()
    await expect.element(pageButton('root {} 0')).toBeVisible()
  }
})

test('a page that could not be fetched loads when the connection is back', async () => {
  const load = vi
    .fn()
    .mockRejectedValueOnce(new TypeError('offline'))
    .mockResolvedValue({ default: plainPage('far') })
  registerPages({ far: load })
  open({ page: 'far' })
  await expect.element(screen.getByText('页面加载失败')).toBeVisible()
  sendEvent('online')
  await expect.element(pageButton('far {} 0')).toBeVisible()
})

test('a loading page shows a placeholder, then a way to retry, and at last itself', async () => {
  const load = vi
    .fn()
    .mockReturnValueOnce(new Promise(() => {}))
    .mockResolvedValue({ default: plainPage('far off') })
  registerPages({ [PLACEHOLDER_ADDRESS]: plainPage(PLACEHOLDER_ADDRESS), 'far off': load })
  open({ page: 'far off' })
  await expect.element(pageButton(`${PLACEHOLDER_ADDRESS} {} 0`)).toBeVisible()
  await expect.element(screen.getByRole('status')).toBeVisible()
  await screen.getByRole('button', { name: '重试' }).click()
  await expect.element(pageButton('far off {} 0')).toBeVisible()
  await expect.element(screen.getByRole('status')).not.toBeInTheDocument()
})

test('the back key asks a page that handles it, and leaves the window open', async () => {
  document.body.click()
  open({ page: 'A' })
  await expect.element(pageButton('A {} 0')).toBeVisible()
  const backHandler = vi.fn()
  newestPage('A').onBack(backHandler)
  history.back()
  await expect.poll(() => backHandler).toHaveBeenCalledTimes(1)
  history.forward()
  await new Promise(resolve => addEventListener('popstate', resolve, { once: true }))
  expect(backHandler).toHaveBeenCalledTimes(1)
  expect(isWindowOpen('A')).toBe(true)
})

test('a closed window leaves no timer, listener or element behind', async () => {
  const ticks = vi.fn()
  const ended = vi.fn()
  registerPages({
    busy: plainPage('busy', page => {
      page.setInterval(5, ticks)
      page.on('ydzj_S_refresh', ticks)
      onUnmounted(ended)
    })
  })
  const [initialListenerCount, initialElementCount] = [
    countListeners(),
    document.querySelectorAll('*').length
  ]
  for (let index = 0; index < 5; index++) open({ name: `busy ${index}`, page: 'busy' })
  await expect.poll(() => pagesByAddress.busy?.length).toBe(5)
  closeWindowsAbove('root')
  await expect.poll(() => ended).toHaveBeenCalledTimes(5)
  ticks.mockClear()
  await new Promise(resolve => setTimeout(resolve, 30))
  expect(ticks).not.toHaveBeenCalled()
  expect(countListeners()).toBe(initialListenerCount)
  await expect.poll(() => document.querySelectorAll('*').length).toBe(initialElementCount)
})

test('closing by name means the topmost window of that name, also one opened under a free name', () => {
  for (const page of ['A', 'B', 'A', 'C']) open({ name: unusedWindowName(page), page })
  closeWindowsAbove('A')
  expect(windowNames()).toEqual(['root', 'A', 'B', 'A+'])
  closeWindow('A')
  expect(windowNames()).toEqual(['root', 'A', 'B'])
})

test.each([
  ['right', 'x'],
  ['bottom', 'y']
] as const)(
  'a window closed on its way from the %s turns back, and leaves no shield',
  async (animation, axis) => {
    const prefer = async (value: string) => {
      await cdp().send('Emulation.setEmulatedMedia', {
        features: [{ name: 'prefers-reduced-motion', value }]
      })
    }
    await prefer('no-preference')
    onTestFinished(() => prefer('reduce'))
    expect(document.querySelector('.window')!.getAnimations()).toEqual([])

    open({ page: 'A', animation })
    await nextTick()
    const windowElement = document.querySelector('[data-window="A"]')!
    windowElement.getAnimations()[0].currentTime = 50
    const reachedPosition = windowElement.getBoundingClientRect()[axis]
    expect(reachedPosition).toBeGreaterThan(100)

    closeWindow('A')
    await nextTick()
    expect(windowElement.getBoundingClientRect()[axis]).toBeCloseTo(reachedPosition)
    await expect.poll(() => document.querySelector('[data-window="A"], .shield')).toBeNull()
  }
)

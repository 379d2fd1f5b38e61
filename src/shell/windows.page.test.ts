import { defineComponent, h, nextTick, onMounted, onUnmounted, reactive, type Component } from 'vue'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { cdp, page as screen } from 'vitest/browser'
import type { Loose } from '@/script/loose'
import { startShell } from '.'
import { listenerCount, onEvent, send } from './events'
import { usePage, type Page } from './page'
import { PLACEHOLDER_PAGE, registerPages } from './registry'
import {
  closeAbove,
  closeWindow,
  freeName,
  isOpen,
  openWindow,
  run,
  windows,
  type WindowOptions
} from './windows'

let app: ReturnType<typeof startShell>
/** The page objects by address, the newest last. Tests act through them. */
const made: Record<string, Page[]> = {}

/** A page that shows what it was given and counts its taps. */
const plain = (address: string, setup?: (page: Page) => void): Component =>
  defineComponent(() => {
    const page = usePage()
    ;(made[address] ??= []).push(page)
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
const newest = (address: string) => made[address].at(-1)!
const names = () => windows.map(window => window.name)
const shown = (text: string) => screen.getByRole('button', { name: text, exact: true })

beforeEach(async () => {
  for (const address of Object.keys(made)) delete made[address]
  registerPages(Object.fromEntries(['root', 'A', 'B', 'C'].map(address => [address, plain(address)])))
  const element = document.createElement('div')
  document.body.append(element)
  app = startShell(element, { page: 'root' })
  await expect.element(shown('root {} 0')).toBeVisible()
})
afterEach(() => {
  app.unmount()
  document.body.replaceChildren()
})

test('an open window opened again comes to the top with its content, or afresh for other parameters', async () => {
  open({ page: 'A', pageParam: { patient: 1 } })
  await shown('A {"patient":1} 0').click()
  newest('A').pageParam.list = []
  open({ page: 'B' })
  await expect.element(shown('B {} 0')).toBeVisible()

  open({ page: 'A', pageParam: { patient: 1 } })
  expect(names()).toEqual(['root', 'B', 'A'])
  await expect.element(shown('A {"patient":1} 1')).toBeVisible()

  open({ page: 'A', pageParam: { patient: 2 } })
  await expect.element(shown('A {"patient":2} 0')).toBeVisible()
  await shown('A {"patient":2} 0').click()
  open({ page: 'A', pageParam: { patient: 2 }, reload: true })
  await expect.element(shown('A {"patient":2} 0')).toBeVisible()

  open({ page: 'B', name: 'A' })
  expect(names()).toEqual(['root', 'B', 'A', 'A'])
})

test('windows close by name from the top, and the first one never', () => {
  for (const name of ['X', 'Y', 'X', 'Z']) open({ name, page: name === 'X' && !isOpen('X') ? 'A' : 'B' })
  expect(names()).toEqual(['root', 'X', 'Y', 'X', 'Z'])
  expect(closeAbove('not open')).toBe(false)
  expect(closeAbove('X')).toBe(true)
  expect(names()).toEqual(['root', 'X', 'Y', 'X'])
  closeWindow('X')
  closeWindow('root')
  expect(names()).toEqual(['root', 'X', 'Y'])
})

test('a page that closes its window twice closes no other', async () => {
  open({ page: 'A' })
  open({ page: 'B' })
  await expect.element(shown('B {} 0')).toBeVisible()
  newest('B').closeWindow()
  newest('B').goBack()
  expect(names()).toEqual(['root', 'A'])
})

test('an event reaches all current listeners as a copy, even from a page that closes at once', async () => {
  const received = vi.fn()
  registerPages({ late: plain('late', page => page.on('ydzj_shezhi_keshi', () => received('late'))) })
  open({ page: 'A' })
  await expect.element(shown('A {} 0')).toBeVisible()
  const sender = newest('A')
  sender.on('ydzj_shezhi_keshi', payload => received('sender', payload))
  newest('root').on('ydzj_shezhi_keshi', (payload, from) => {
    received('root', payload, from.window)
    payload.mess.KeShiMC = 'changed'
  })

  const mess = { KeShiID: 1, KeShiMC: null as Loose, PinYinMa: '' }
  sender.send('ydzj_shezhi_keshi', { mess })
  mess.KeShiMC = 'later'
  open({ page: 'late' })
  expect(received).not.toHaveBeenCalled()
  await expect.element(shown('late {} 0')).toBeVisible()
  expect(received.mock.calls).toEqual([
    ['sender', { mess: { KeShiID: 1, KeShiMC: null, PinYinMa: '' } }],
    ['root', { mess: { KeShiID: 1, KeShiMC: 'changed', PinYinMa: '' } }, 'A']
  ])

  received.mockClear()
  newest('late').send('ydzj_shezhi_keshi', { mess })
  newest('late').closeWindow()
  await expect.poll(() => received).toHaveBeenCalledWith('root', expect.anything(), 'late')
  expect(received).not.toHaveBeenCalledWith('late')
})

test('events arrive in the order of sending', async () => {
  const order: string[] = []
  const stops = [
    onEvent('ydzj_S_refresh', () => (order.push('one'), send('ydzj_A_refresh'))),
    onEvent('ydzj_O_refresh', () => order.push('two'))
  ]
  stops.push(onEvent('ydzj_A_refresh', () => order.push('three')))
  send('ydzj_S_refresh')
  send('ydzj_O_refresh')
  await expect.poll(() => order).toEqual(['one', 'two', 'three'])
  for (const stop of stops) stop()
})

test('a frame that is still loading gets the events of its window later, once and in order', async () => {
  const received: unknown[] = []
  const slow = plain('Slow', page => {
    page.on('changeCareLevel', ({ type }) => received.push(type))
    page.on('selectYaoPing', ({ str }) => received.push(str))
    page.send('selectYaoPing', { str: 'its own' })
  })
  let arrive = () => {}
  const fetched = new Promise<void>(resolve => (arrive = resolve))
  registerPages({ Slow: () => fetched.then(() => ({ default: slow })) })
  open({ page: 'A' })
  await expect.element(shown('A {} 0')).toBeVisible()
  newest('A').openFrame({ page: 'Slow' })
  newest('A').send('selectYaoPing', { str: 'with the opening' })
  await expect.poll(() => document.querySelector('[data-page=Slow]')).not.toBeNull()
  for (const str of ['周', '周建', '周']) newest('A').send('selectYaoPing', { str })
  newest('root').send('selectYaoPing', { str: 'of another window' })
  newest('A').send('changeCareLevel', { type: '一级护理' })
  arrive()
  await expect.element(shown('Slow {} 0')).toBeVisible()
  expect(received).toEqual(['its own', '周建', '周', '一级护理'])
})

test('a frame opened by a page of a group shows only together with that page', async () => {
  registerPages({ tabs: plain('tabs') })
  open({ page: 'tabs' })
  await expect.element(shown('tabs {} 0')).toBeVisible()
  const shownFrames = vi.fn()
  const group = newest('tabs').openGroup({
    name: 'G',
    y: 50,
    preload: 1,
    shown: shownFrames,
    frames: [
      { name: 'twin', page: 'A', pageParam: { n: 1 } },
      { name: 'twin', page: 'A', pageParam: { n: 2 } },
      { name: 'last', page: 'B' }
    ]
  })
  await shown('A {"n":1} 0').click()
  await expect.poll(() => made.A?.length).toBe(2)
  expect(made.B).toBeUndefined()

  made.A![1].openFrame({ name: 'sheet', page: 'C', y: 200 })
  await expect.poll(() => made.C?.length).toBe(1)
  newest('tabs').showFrame('sheet')
  expect(shown('C {} 0').query()).toBeNull()

  group.setIndex(1)
  await expect.element(shown('C {} 0')).toBeVisible()
  await expect.element(shown('A {"n":2} 0')).toBeVisible()
  expect(shownFrames.mock.calls).toEqual([[1, 'twin']])
  group.setIndex(7)
  expect(group.index).toBe(1)
  group.setIndex(0)
  await expect.element(shown('A {"n":1} 1')).toBeVisible()
  expect(shown('C {} 0').query()).toBeNull()

  expect(made.A![0].isFrameShown('sheet')).toBe(false)
  made.A![0].openFrame({ name: 'sheet', page: 'C', y: 200 })
  await expect.element(shown('C {} 0')).toBeVisible()
})

test('a frame opened again moves to its new position and keeps its content', async () => {
  const root = newest('root')
  root.openFrame({ name: 'F', page: 'A', y: 100, h: 100 })
  await shown('A {} 0').click()
  root.hideFrame('F')
  await expect.poll(() => shown('A {} 1').query()).toBeNull()
  root.openFrame({ name: 'F', page: 'A', y: 300, h: 100, pageParam: { ignored: true } })
  await expect.element(shown('A {} 1')).toBeVisible()
  expect(shown('A {} 1').element().getBoundingClientRect().top).toBeGreaterThanOrEqual(300)
  newest('A').closeFrame()
  await expect.poll(() => made.A!.at(-1)!.closed).toBe(true)
})

test('a group or frame closed and opened again at once starts afresh', async () => {
  const root = newest('root')
  const show = (n: number) => {
    root.openGroup({ name: 'G', y: 50, frames: [{ page: 'A', pageParam: { n } }] })
    root.closeFrame('B')
    root.openFrame({ page: 'B', pageParam: { n }, y: 300 })
  }
  show(1)
  await shown('A {"n":1} 0').click()
  await shown('B {"n":1} 0').click()
  show(2)
  await expect.element(shown('A {"n":2} 0')).toBeVisible()
  await expect.element(shown('B {"n":2} 0')).toBeVisible()
  expect(newest('A').visible).toBe(true)
})

test('a page has its element as soon as it is mounted', async () => {
  const elements: Element[] = []
  registerPages({ tall: plain('tall', page => onMounted(() => elements.push(page.element))) })
  open({ page: 'tall' })
  await expect.element(shown('tall {} 0')).toBeVisible()
  expect(elements).toEqual([newest('tall').element])
  expect(elements[0]).toBeInstanceOf(HTMLElement)
})

test('functions of other pages can be called while their window is open', async () => {
  open({ page: 'A' })
  await expect.element(shown('A {} 0')).toBeVisible()
  const saved = vi.fn()
  newest('A').expose('save', saved)
  run('A', '', 'save', { text: '好' })
  expect(saved).toHaveBeenCalledWith({ text: '好' })
  run('A', '', 'unknown')
  closeWindow('A')
  run('A', '', 'save')
  expect(saved).toHaveBeenCalledTimes(1)
})

test('a page that is missing or breaks shows a message and a way back', async () => {
  registerPages({
    broken: plain('broken', () => {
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
    await expect.element(shown('root {} 0')).toBeVisible()
  }
})

test('a page that could not be fetched loads when the connection is back', async () => {
  const load = vi
    .fn()
    .mockRejectedValueOnce(new TypeError('offline'))
    .mockResolvedValue({ default: plain('far') })
  registerPages({ far: load })
  open({ page: 'far' })
  await expect.element(screen.getByText('页面加载失败')).toBeVisible()
  send('online')
  await expect.element(shown('far {} 0')).toBeVisible()
})

test('a loading page shows a placeholder, then a way to retry, and at last itself', async () => {
  const load = vi
    .fn()
    .mockReturnValueOnce(new Promise(() => {}))
    .mockResolvedValue({ default: plain('far off') })
  registerPages({ [PLACEHOLDER_PAGE]: plain(PLACEHOLDER_PAGE), 'far off': load })
  open({ page: 'far off' })
  await expect.element(shown(`${PLACEHOLDER_PAGE} {} 0`)).toBeVisible()
  await expect.element(screen.getByRole('status')).toBeVisible()
  await screen.getByRole('button', { name: '重试' }).click()
  await expect.element(shown('far off {} 0')).toBeVisible()
  await expect.element(screen.getByRole('status')).not.toBeInTheDocument()
})

test('the back key asks a page that handles it, and leaves the window open', async () => {
  document.body.click()
  open({ page: 'A' })
  await expect.element(shown('A {} 0')).toBeVisible()
  const asked = vi.fn()
  newest('A').onBack(asked)
  history.back()
  await expect.poll(() => asked).toHaveBeenCalledTimes(1)
  history.forward()
  await new Promise(resolve => addEventListener('popstate', resolve, { once: true }))
  expect(asked).toHaveBeenCalledTimes(1)
  expect(isOpen('A')).toBe(true)
})

test('a closed window leaves no timer, listener or element behind', async () => {
  const ticks = vi.fn()
  const ended = vi.fn()
  registerPages({
    busy: plain('busy', page => {
      page.every(5, ticks)
      page.on('ydzj_S_refresh', ticks)
      onUnmounted(ended)
    })
  })
  const [listeners, elements] = [listenerCount(), document.querySelectorAll('*').length]
  for (let n = 0; n < 5; n++) open({ name: `busy ${n}`, page: 'busy' })
  await expect.poll(() => made.busy?.length).toBe(5)
  closeAbove('root')
  await expect.poll(() => ended).toHaveBeenCalledTimes(5)
  ticks.mockClear()
  await new Promise(resolve => setTimeout(resolve, 30))
  expect(ticks).not.toHaveBeenCalled()
  expect(listenerCount()).toBe(listeners)
  await expect.poll(() => document.querySelectorAll('*').length).toBe(elements)
})

test('closing by name means the topmost window of that name, also one opened under a free name', () => {
  for (const page of ['A', 'B', 'A', 'C']) open({ name: freeName(page), page })
  closeAbove('A')
  expect(names()).toEqual(['root', 'A', 'B', 'A+'])
  closeWindow('A')
  expect(names()).toEqual(['root', 'A', 'B'])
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
    const view = document.querySelector('[data-window="A"]')!
    view.getAnimations()[0].currentTime = 50
    const reached = view.getBoundingClientRect()[axis]
    expect(reached).toBeGreaterThan(100)

    closeWindow('A')
    await nextTick()
    expect(view.getBoundingClientRect()[axis]).toBeCloseTo(reached)
    await expect.poll(() => document.querySelector('[data-window="A"], .shield')).toBeNull()
  }
)

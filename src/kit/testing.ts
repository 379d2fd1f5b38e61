import { onTestFinished, vi } from 'vitest'
import { cdp, type Locator } from 'vitest/browser'
import type { Component } from 'vue'
import { startShell } from '@/shell'
import { registerPages } from '@/shell/registry'
import './look.css'

let running: ReturnType<typeof startShell> | undefined

/** Starts the shell with one window, in place of the shell started before. */
export function showShell(page: string): void {
  running?.unmount()
  document.body.replaceChildren()
  const element = document.createElement('div')
  document.body.append(element)
  running = startShell(element, { page })
}

/** Starts the shell with a page made for the test; `others` are further pages by address. */
export function showPage(page: Component, others: Record<string, Component> = {}): void {
  registerPages({ ...others, 'html/Area/First_win': page })
  showShell('html/Area/First_win')
}

/** The middle of an element on the browser's page, which holds the test in a frame. */
export function middleOf(element: Element) {
  const { left, top, width, height } = element.getBoundingClientRect()
  const frame = window.frameElement?.getBoundingClientRect()
  return { x: left + width / 2 + (frame?.left ?? 0), y: top + height / 2 + (frame?.top ?? 0) }
}

let isStopped = false
/**
 * Stops the clock for a test, because a busy machine may pause for longer than a finger does. Only touches and
 * `painted` advance the clock.
 */
export function stopClock() {
  isStopped = true
  vi.useFakeTimers({ toFake: ['Date'] })
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => Date.now() - performance.timeOrigin)
  // Taps carry the stopped time, but the browser gives other events the real one.
  const correct = (event: Event) => Object.defineProperty(event, 'timeStamp', { value: performance.now() })
  const end = new AbortController()
  const options = { capture: true, signal: end.signal }
  addEventListener('scroll', correct, options)
  visualViewport!.addEventListener('resize', correct, options)
  onTestFinished(() => {
    isStopped = false
    end.abort()
    clock.mockRestore()
    vi.useRealTimers()
  })
}

const advance = (ms: number, from = Date.now()) => void (isStopped && vi.setSystemTime(from + ms))
/** Time from a touch to its effect, in ms. */
const FRAME = 16

/**
 * Puts a finger down on the middle of an element; moves are measured from there. `time`, in ms, is when the browser
 * thinks that this happens. A second finger needs another `id`.
 */
export async function finger(target: Element | Locator, time?: number, id = 0) {
  const element = 'findElement' in target ? await target.findElement() : target
  // Windows take no touches while they slide in or out.
  while (document.querySelector('.shield')) await new Promise(requestAnimationFrame)
  const { x, y } = middleOf(element)
  if (isStopped) time ??= Date.now()
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: { x: number; y: number }[]) => {
    const touchPoints = points.map(point => ({ ...point, id }))
    return cdp().send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: time && time / 1000 })
  }
  advance(FRAME, time)
  await send('touchStart', { x, y })
  return {
    move: (dx: number, dy = 0) => send('touchMove', { x: x + dx, y: y + dy }),
    lift: () => send('touchEnd')
  }
}

/** Resolves when the page has been painted and in sight for `ms`. */
export async function painted(ms = 0) {
  const wait = isStopped ? 0 : ms
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve, wait)))
  advance(ms)
}

/** Taps a point at a `time`, in ms, that the browser takes for the real one: a busy machine may tap too late. */
async function tapAt(point: { x: number; y: number }, time: number) {
  const timestamp = time / 1000
  advance(FRAME, time)
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point], timestamp })
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
  await painted()
}

/** Taps an element, and `pause` ms later a place `dx` and `dy` px beside. `meanwhile` runs before the pause. */
export async function tapTwice(
  element: Element,
  pause: number,
  { dx = 0, dy = 0, meanwhile }: { dx?: number; dy?: number; meanwhile?: () => Promise<unknown> } = {}
): Promise<void> {
  const { x, y } = middleOf(element)
  let start = Date.now()
  await tapAt({ x, y }, start)
  if (meanwhile) {
    await meanwhile()
    await painted()
    start = Date.now()
  }
  await tapAt({ x: x + dx, y: y + dy }, start + pause)
}

/** Taps the place of an element again and again, each time `dy` px lower. */
export async function keepTapping(element: Element, times: number, pause: number, dy = 0) {
  const { x, y } = middleOf(element)
  const start = Date.now()
  for (let tap = 0; tap < times; tap++) await tapAt({ x, y: y + tap * dy }, start + tap * pause)
}

/** Answers the camera or the album with these files; without files, the user cancels. */
export function choose(...chosen: File[]) {
  return vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    const transfer = new DataTransfer()
    for (const file of chosen) transfer.items.add(file)
    this.files = transfer.files
    this.dispatchEvent(new Event(chosen.length ? 'change' : 'cancel'))
  })
}

export async function drag(target: Element | Locator, dx: number, dy = 0): Promise<void> {
  const { move, lift } = await finger(target)
  for (let part = 1; part <= 5; part++) {
    await move((dx * part) / 5, (dy * part) / 5)
    // Of two moves within 20 ms, the browser may leave out the second.
    await new Promise(resolve => setTimeout(resolve, 50))
  }
  await lift()
}

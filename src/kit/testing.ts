import { onTestFinished, vi } from 'vitest'
import { cdp, type Locator } from 'vitest/browser'
import type { Component } from 'vue'
import { startShell } from '@/shell'
import { registerPages } from '@/shell/registry'
import './look.css'

let running: ReturnType<typeof startShell> | undefined

/** A phone with one window, in place of the phone before. */
export function showShell(page: string): void {
  running?.unmount()
  document.body.replaceChildren()
  const element = document.createElement('div')
  document.body.append(element)
  running = startShell(element, { page })
}

/** The same with a page made for the test; further pages by their address. */
export function showPage(page: Component, others: Record<string, Component> = {}): void {
  registerPages({ ...others, 'html/Area/First_win': page })
  showShell('html/Area/First_win')
}

/** The middle of an element on the browser's whole page. */
export function middleOf(element: Element) {
  const { left, top, width, height } = element.getBoundingClientRect()
  const frame = window.frameElement?.getBoundingClientRect()
  return { x: left + width / 2 + (frame?.left ?? 0), y: top + height / 2 + (frame?.top ?? 0) }
}

let isStopped = false
/**
 * Stops the phone's clock for a test: it goes on with each tap, and by what `painted` waits. The machine may pause for
 * longer than a finger does.
 */
export function stopClock() {
  isStopped = true
  vi.useFakeTimers({ toFake: ['Date'] })
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => Date.now() - performance.timeOrigin)
  // The browser is told when it is tapped, all else happens by its own clock.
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

/** Moves a stopped clock on. */
const pass = (ms: number, from = Date.now()) => void (isStopped && vi.setSystemTime(from + ms))
/** From a touch to what it brings, in ms. */
const FRAME = 16

/**
 * A finger that comes down on the middle of an element; moves are measured from there. The browser may be told another
 * `time` than it is, in ms. One that comes down beside another has an `id` of its own.
 */
export async function finger(target: Element | Locator, time?: number, id = 0) {
  const element = 'findElement' in target ? await target.findElement() : target
  // Windows on their way take no touches.
  while (document.querySelector('.shield')) await new Promise(requestAnimationFrame)
  const { x, y } = middleOf(element)
  if (isStopped) time ??= Date.now()
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: { x: number; y: number }[]) => {
    const touchPoints = points.map(point => ({ ...point, id }))
    return cdp().send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: time && time / 1000 })
  }
  pass(FRAME, time)
  await send('touchStart', { x, y })
  return {
    move: (dx: number, dy = 0) => send('touchMove', { x: x + dx, y: y + dy }),
    lift: () => send('touchEnd')
  }
}

/** Until what has come has been in sight for some `ms`: a busy machine paints it late. */
export async function painted(ms = 0) {
  const wait = isStopped ? 0 : ms
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve, wait)))
  pass(ms)
}

/** A tap of which the browser is told another time than it takes, in ms: a test on a busy machine is slow. */
async function tapAt(point: { x: number; y: number }, time: number) {
  const timestamp = time / 1000
  pass(FRAME, time)
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point], timestamp })
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
  await painted()
}

/**
 * A hasty finger: it taps an element, and `pause` ms later the same place, or one beside it. The pause begins when what
 * happens `meanwhile` is over.
 */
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

/** An impatient one, which taps the place of an element again and again, each time `dy` px lower. */
export async function keepTapping(element: Element, times: number, pause: number, dy = 0) {
  const { x, y } = middleOf(element)
  const start = Date.now()
  for (let tap = 0; tap < times; tap++) await tapAt({ x, y: y + tap * dy }, start + tap * pause)
}

/** Stands for the user in front of the camera or the album. */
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
    // Of moves that follow each other within 20 ms the browser may leave out the last.
    await new Promise(resolve => setTimeout(resolve, 50))
  }
  await lift()
}

import { onTestFinished, vi } from 'vitest'
import { cdp, type Locator } from 'vitest/browser'
import type { Component } from 'vue'
import { startShell } from '@/shell'
import { registerPages } from '@/shell/registry'
import './look.css'

let runningApp: ReturnType<typeof startShell> | undefined

/** Starts the shell with one window, in place of the shell started before. */
export function showShell(page: string): void {
  runningApp?.unmount()
  document.body.replaceChildren()
  const element = document.createElement('div')
  document.body.append(element)
  runningApp = startShell(element, { page })
}

/** Starts the shell with a page made for the test; `otherPages` are further pages by address. */
export function showPage(page: Component, otherPages: Record<string, Component> = {}): void {
  registerPages({ ...otherPages, 'html/Area/First_win': page })
  showShell('html/Area/First_win')
}

/** The middle of an element on the browser's page, which holds the test in a frame. */
export function middleOf(element: Element) {
  const { left, top, width, height } = element.getBoundingClientRect()
  const frame = window.frameElement?.getBoundingClientRect()
  return { x: left + width / 2 + (frame?.left ?? 0), y: top + height / 2 + (frame?.top ?? 0) }
}

let isClockStopped = false
/**
 * Stops the clock for a test, because a busy machine may pause for longer than a finger does. Only touches and
 * `untilPainted` advance the clock.
 */
export function stopClock() {
  isClockStopped = true
  vi.useFakeTimers({ toFake: ['Date'] })
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => Date.now() - performance.timeOrigin)
  // Taps carry the stopped time, but the browser gives other events the real one.
  const correctTimeStamp = (event: Event) =>
    Object.defineProperty(event, 'timeStamp', { value: performance.now() })
  const abortController = new AbortController()
  const options = { capture: true, signal: abortController.signal }
  addEventListener('scroll', correctTimeStamp, options)
  visualViewport!.addEventListener('resize', correctTimeStamp, options)
  onTestFinished(() => {
    isClockStopped = false
    abortController.abort()
    clock.mockRestore()
    vi.useRealTimers()
  })
}

const advanceClock = (ms: number, from = Date.now()) => void (isClockStopped && vi.setSystemTime(from + ms))
/** Time from a touch to its effect, in ms. */
const TOUCH_DELAY = 16

/**
 * Puts a finger down on the middle of an element; moves are measured from there. `time`, in ms, is when the browser
 * thinks that this happens. A second finger needs another `id`.
 */
export async function putFingerOn(target: Element | Locator, time?: number, id = 0) {
  const element = 'findElement' in target ? await target.findElement() : target
  // Windows take no touches while they slide in or out.
  while (document.querySelector('.shield')) await new Promise(requestAnimationFrame)
  const { x, y } = middleOf(element)
  if (isClockStopped) time ??= Date.now()
  const sendTouch = (
    type: 'touchStart' | 'touchMove' | 'touchEnd',
    ...points: { x: number; y: number }[]
  ) => {
    const touchPoints = points.map(point => ({ ...point, id }))
    return cdp().send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: time && time / 1000 })
  }
  advanceClock(TOUCH_DELAY, time)
  await sendTouch('touchStart', { x, y })
  return {
    move: (dx: number, dy = 0) => sendTouch('touchMove', { x: x + dx, y: y + dy }),
    lift: () => sendTouch('touchEnd')
  }
}

/** Resolves when the page has been painted and in sight for `ms`. */
export async function untilPainted(ms = 0) {
  const delay = isClockStopped ? 0 : ms
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve, delay)))
  advanceClock(ms)
}

/** Taps a point at a `time`, in ms, that the browser takes for the real one: a busy machine may tap too late. */
async function tapAt(point: { x: number; y: number }, time: number) {
  const timestamp = time / 1000
  advanceClock(TOUCH_DELAY, time)
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point], timestamp })
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
  await untilPainted()
}

/** Taps an element, and `pause` ms later a place `dx` and `dy` px beside. `meanwhile` runs before the pause. */
export async function tapTwice(
  element: Element,
  pause: number,
  { dx = 0, dy = 0, meanwhile }: { dx?: number; dy?: number; meanwhile?: () => Promise<unknown> } = {}
): Promise<void> {
  const { x, y } = middleOf(element)
  let startTime = Date.now()
  await tapAt({ x, y }, startTime)
  if (meanwhile) {
    await meanwhile()
    await untilPainted()
    startTime = Date.now()
  }
  await tapAt({ x: x + dx, y: y + dy }, startTime + pause)
}

/** Taps the place of an element again and again, each time `dy` px lower. */
export async function keepTapping(element: Element, times: number, pause: number, dy = 0) {
  const { x, y } = middleOf(element)
  const startTime = Date.now()
  for (let tap = 0; tap < times; tap++) await tapAt({ x, y: y + tap * dy }, startTime + tap * pause)
}

/** Answers the camera or the album with these files; without files, the user cancels. */
export function answerFilePicker(...files: File[]) {
  return vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    const transfer = new DataTransfer()
    for (const file of files) transfer.items.add(file)
    this.files = transfer.files
    this.dispatchEvent(new Event(files.length ? 'change' : 'cancel'))
  })
}

export async function drag(target: Element | Locator, dx: number, dy = 0): Promise<void> {
  const { move, lift } = await putFingerOn(target)
  for (let part = 1; part <= 5; part++) {
    await move((dx * part) / 5, (dy * part) / 5)
    // Of two moves within 20 ms, the browser may leave out the second.
    await new Promise(resolve => setTimeout(resolve, 50))
  }
  await lift()
}

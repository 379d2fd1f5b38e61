import { expect, test, vi } from 'vitest'

test('work waits for as long as the user scrolls, and runs once', async () => {
  const screen = new EventTarget()
  vi.stubGlobal('addEventListener', screen.addEventListener.bind(screen))
  vi.useFakeTimers()
  const { whenIdle } = await import('./whenIdle')
  const work = vi.fn()
  const scrollAndWait = (ms: number) => {
    screen.dispatchEvent(new Event('scroll'))
    vi.advanceTimersByTime(ms)
  }
  whenIdle(work)
  for (const ms of [1500, 1500, 1500]) scrollAndWait(ms)
  expect(work).not.toHaveBeenCalled()
  for (const ms of [2000, 2000]) scrollAndWait(ms)
  expect(work).toHaveBeenCalledOnce()
})

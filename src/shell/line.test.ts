import { expect, test, vi } from 'vitest'
import { Line } from './line'

class HangingSocket {
  static readonly CONNECTING = 0
  static made = 0
  readyState = 0
  onclose = () => {}
  constructor() {
    HangingSocket.made++
  }
  close() {
    this.readyState = 3
    this.onclose()
  }
}

test('an attempt that hangs, as from within a lift, is soon made anew', () => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', HangingSocket)
  vi.stubGlobal('location', { href: 'http://hospital.test/' })
  const lost = vi.fn()
  new Line({ opened() {}, heard() {}, pulse() {}, lost }).open('live')
  expect(HangingSocket.made).toBe(1)
  vi.advanceTimersByTime(25_000)
  expect(lost).toHaveBeenCalledOnce()
  expect(HangingSocket.made).toBe(2)
})

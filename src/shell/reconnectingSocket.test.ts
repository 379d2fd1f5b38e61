import { expect, test, vi } from 'vitest'
import { ReconnectingSocket } from './reconnectingSocket'

class HangingSocket {
  static readonly CONNECTING = 0
  static createdCount = 0
  readyState = 0
  onclose = () => {}
  constructor() {
    HangingSocket.createdCount++
  }
  close() {
    this.readyState = 3
    this.onclose()
  }
}

test('an attempt to connect that hangs, as in a lift, is soon repeated', () => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', HangingSocket)
  vi.stubGlobal('location', { href: 'http://hospital.test/' })
  const disconnected = vi.fn()
  new ReconnectingSocket({ onOpen() {}, onMessage() {}, onHeartbeat() {}, onDisconnect: disconnected }).open(
    'live'
  )
  expect(HangingSocket.createdCount).toBe(1)
  vi.advanceTimersByTime(25_000)
  expect(disconnected).toHaveBeenCalledOnce()
  expect(HangingSocket.createdCount).toBe(2)
})

import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

const script = readFileSync('public/notifications.js', 'utf8')

test('notifications tapped while the app is still starting wait until it asks for them', async () => {
  const handlers: Record<string, (event: any) => void> = {}
  const app = { url: 'https://phone/', postMessage() {}, focus() {} }
  const self = {
    registration: { scope: app.url },
    clients: { matchAll: async () => [app] },
    addEventListener: (type: string, handler: (event: any) => void) => (handlers[type] = handler)
  }
  new Function('self', script)(self)

  const running: Promise<unknown>[] = []
  for (const data of ['肌钙蛋白', '血钾'])
    handlers.notificationclick!({
      notification: { title: '危急值', body: `${data}升高`, data, close() {} },
      waitUntil: (work: Promise<unknown>) => running.push(work)
    })
  const received: unknown[] = []
  const ask = () =>
    handlers.message!({ data: 'tapped', source: { postMessage: (data: unknown) => received.push(data) } })
  ask()
  ask()
  expect(received).toEqual([
    { tapped: '肌钙蛋白', title: '危急值', text: '肌钙蛋白升高' },
    { tapped: '血钾', title: '危急值', text: '血钾升高' }
  ])
  await Promise.all(running)
})

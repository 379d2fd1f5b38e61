import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

const workerScript = readFileSync('public/notifications.js', 'utf8')

test('notifications tapped while the app is still starting wait until it asks for them', async () => {
  const handlers: Record<string, (event: any) => void> = {}
  const app = { url: 'https://phone/', postMessage() {}, focus() {} }
  const self = {
    registration: { scope: app.url },
    clients: { matchAll: async () => [app] },
    addEventListener: (type: string, handler: (event: any) => void) => (handlers[type] = handler)
  }
  new Function('self', workerScript)(self)

  const pendingWork: Promise<unknown>[] = []
  for (const data of ['肌钙蛋白', '血钾'])
    handlers.notificationclick!({
      notification: { title: '危急值', body: `${data}升高`, data, close() {} },
      waitUntil: (work: Promise<unknown>) => pendingWork.push(work)
    })
  const receivedMessages: unknown[] = []
  const ask = () =>
    handlers.message!({
      data: 'tapped',
      source: { postMessage: (data: unknown) => receivedMessages.push(data) }
    })
  ask()
  ask()
  expect(receivedMessages).toEqual([
    { tapped: '肌钙蛋白', title: '危急值', text: '肌钙蛋白升高' },
    { tapped: '血钾', title: '危急值', text: '血钾升高' }
  ])
  await Promise.all(pendingWork)
})

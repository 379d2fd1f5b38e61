import { createServer } from 'node:http'
import { connect, type AddressInfo } from 'node:net'
import { expect, onTestFinished, test, vi } from 'vitest'
import { answerWith } from './http'

test('a request that its page has aborted is dropped without an error', async () => {
  const handle = vi.fn()
  await new Promise((resolve, reject) => {
    const server = createServer((request, response) =>
      answerWith(handle, request, response).then(resolve, reject)
    )
    onTestFinished(() => void server.close())
    server.listen(0, '127.0.0.1', () => {
      const socket = connect((server.address() as AddressInfo).port, '127.0.0.1')
      socket.write('POST / HTTP/1.1\r\nHost: here\r\nContent-Length: 9\r\n\r\nhalf', () => socket.destroy())
    })
  })
  expect(handle).not.toHaveBeenCalled()
})

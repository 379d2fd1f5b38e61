import type { IncomingMessage, ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { ReadableStream } from 'node:stream/web'

const maxBodySize = 50 * 1024 * 1024

/** Answers a Node.js request with a function from `Request` to `Response`. */
export async function answerWith(
  handleRequest: (request: Request) => Promise<Response>,
  request: IncomingMessage,
  response: ServerResponse
) {
  const body = await readBody(request).catch(() => null)
  // The request was aborted, as when its page is closed or reloaded.
  if (body === null) return response.destroy()
  if (!body) return response.writeHead(413, { connection: 'close' }).end('Too large')
  const webResponse = await handleRequest(toRequest(request, body))
  // A browser repeats a request whose connection closes without a byte, so one byte is sent first.
  if (webResponse.type === 'error') return request.socket.end('-')
  response.writeHead(webResponse.status, Object.fromEntries(webResponse.headers))
  if (!webResponse.body) return response.end()
  // If the source breaks off, the response must break off too. Otherwise half a file would look complete.
  await pipeline(Readable.fromWeb(webResponse.body as ReadableStream), response).catch(() =>
    response.destroy()
  )
}

async function readBody(request: IncomingMessage) {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of request) {
    size += chunk.length
    if (size > maxBodySize) return undefined
    chunks.push(chunk)
  }
  return Buffer.concat(chunks)
}

function toRequest({ url, method, headers }: IncomingMessage, body: Buffer<ArrayBuffer>) {
  const headerPairs = Object.entries(headers).map(
    ([name, value]) => [name, String(value)] as [string, string]
  )
  const hasBody = method !== 'GET' && method !== 'HEAD'
  return new Request(`http://${headers.host}${url}`, {
    method,
    headers: headerPairs,
    body: hasBody ? body : undefined
  })
}

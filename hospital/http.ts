import type { IncomingMessage, ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { ReadableStream } from 'node:stream/web'

const largestBody = 50 * 1024 * 1024

/** Lets a function from request to response answer for a server of Node.js. */
export async function answerWith(
  handle: (request: Request) => Promise<Response>,
  request: IncomingMessage,
  response: ServerResponse
) {
  const body = await readBody(request).catch(() => null)
  // A page that is left or loaded again breaks its requests off.
  if (body === null) return response.destroy()
  if (!body) return response.writeHead(413, { connection: 'close' }).end('Too large')
  const result = await handle(toRequest(request, body))
  // Browsers repeat a request whose connection closes without a byte, so the cut leaves one.
  if (result.type === 'error') return request.socket.end('-')
  response.writeHead(result.status, Object.fromEntries(result.headers))
  if (!result.body) return response.end()
  // What breaks off on its way here breaks off there too: a cut file must not pass for a whole one.
  await pipeline(Readable.fromWeb(result.body as ReadableStream), response).catch(() => response.destroy())
}

async function readBody(request: IncomingMessage) {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of request) {
    size += chunk.length
    if (size > largestBody) return undefined
    chunks.push(chunk)
  }
  return Buffer.concat(chunks)
}

function toRequest({ url, method, headers }: IncomingMessage, body: Buffer<ArrayBuffer>) {
  const pairs = Object.entries(headers).map(([name, value]) => [name, String(value)] as [string, string])
  const hasBody = method !== 'GET' && method !== 'HEAD'
  return new Request(`http://${headers.host}${url}`, {
    method,
    headers: pairs,
    body: hasBody ? body : undefined
  })
}

import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer } from 'ws'
import { payrollPassword, shownAccounts } from './accounts'
import { answer } from './answer'
import { hospitalNamed } from './hospital'
import { profileOf } from './institutions'
import { relay } from './relay'

const largestBody = 50 * 1024 * 1024
const sockets = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 })

export async function respond(request: IncomingMessage, response: ServerResponse) {
  if (!isFromApp(request)) return response.writeHead(403).end('Only the app itself may ask')
  const body = await readBody(request)
  if (!body) return response.writeHead(413, { connection: 'close' }).end('Too large')
  const handle = request.url?.startsWith('/relay?') ? relay : answer
  const result = await handle(toRequest(request, body))
  // Browsers repeat a request whose connection closes without a byte, so the cut leaves one.
  if (result.type === 'error') return request.socket.end('-')
  response.writeHead(result.status, Object.fromEntries(result.headers))
  response.end(Buffer.from(await result.arrayBuffer()))
}

export function connect(request: IncomingMessage, socket: Duplex, head: Buffer) {
  const [, name] = /^\/hospital\/([\w-]{1,64})\/live$/.exec(request.url ?? '') ?? []
  if (!name || !isFromApp(request)) return socket.destroy()
  sockets.handleUpgrade(request, socket, head, client => hospitalNamed(name).live.connect(client))
}

export function printAccounts(address: string) {
  console.log('\n  Sample accounts (the sign-in code appears here):')
  for (const { phone, hospital, role } of shownAccounts) {
    console.log(`  ${phone}  ${role}（${hospital} ${profileOf(hospital).name}）`)
  }
  console.log(`\n  Password of the payroll mail: ${payrollPassword}`)
  console.log(`  Pushes and chat messages to them: ${address}hospital/main/try`)
}

/** The server runs on people's own machines: other sites and other hosts' names get nothing. */
function isFromApp({ headers: { host = '', origin } }: IncomingMessage) {
  const isLoopback = /^(127\.0\.0\.1|localhost|\[::1\])(:\d+)?$/.test(host)
  return isLoopback && (!origin || origin === `http://${host}`)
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

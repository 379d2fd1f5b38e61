import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer } from 'ws'
import { payrollPassword, shownAccounts } from './accounts'
import { answer } from './answer'
import { hospitalNamed } from './hospital'
import { answerWith } from './http'
import { profileOf } from './institutions'
import { relay } from './relay'

const sockets = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 })

export async function respond(request: IncomingMessage, response: ServerResponse) {
  if (!isFromApp(request)) return response.writeHead(403).end('Only the app itself may ask')
  await answerWith(request.url?.startsWith('/relay?') ? relay : answer, request, response)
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

/** The server runs on people's own machines, so requests from other websites or host names are refused. */
function isFromApp({ method, url = '', headers: { host = '', origin } }: IncomingMessage) {
  const isAddress = /^(localhost|[\d.]+|\[[\da-f:]+\])(:\d+)?$/.test(host)
  // An outside page runs in a sandbox, so requests for its own frames have the origin "null".
  const isFramed = origin === 'null' && method === 'GET' && /^\/hospital\/[\w-]+\/outside\//.test(url)
  return isAddress && (!origin || origin === `http://${host}` || isFramed)
}

import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer } from 'ws'
import { payrollPassword, printedAccounts } from './accounts'
import { answerRequest } from './answerRequest'
import { hospitalNamed } from './hospital'
import { answerWith } from './http'
import { institutionProfileOf } from './institutions'
import { relay } from './relay'

const socketServer = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 })

export async function respond(request: IncomingMessage, response: ServerResponse) {
  if (!isFromApp(request)) return response.writeHead(403).end('Only the app itself may ask')
  await answerWith(request.url?.startsWith('/relay?') ? relay : answerRequest, request, response)
}

export function connect(request: IncomingMessage, socket: Duplex, head: Buffer) {
  const [, hospitalName] = /^\/hospital\/([\w-]{1,64})\/live$/.exec(request.url ?? '') ?? []
  if (!hospitalName || !isFromApp(request)) return socket.destroy()
  socketServer.handleUpgrade(request, socket, head, webSocket =>
    hospitalNamed(hospitalName).connections.connect(webSocket)
  )
}

export function printAccounts(appAddress: string) {
  console.log('\n  Sample accounts (the sign-in code appears here):')
  for (const { phone, hospitalId, role } of printedAccounts) {
    console.log(`  ${phone}  ${role}（${hospitalId} ${institutionProfileOf(hospitalId).name}）`)
  }
  console.log(`\n  Password of the payroll mail: ${payrollPassword}`)
  console.log(`  Pushes and chat messages to them: ${appAddress}hospital/main/try`)
}

/** The server runs on people's own machines, so requests from other websites or host names are refused. */
function isFromApp({ method, url = '', headers: { host = '', origin } }: IncomingMessage) {
  const isIpOrLocalhost = /^(localhost|[\d.]+|\[[\da-f:]+\])(:\d+)?$/.test(host)
  // An outside page runs in a sandbox, so requests for its own frames have the origin "null".
  const isFrameRequest = origin === 'null' && method === 'GET' && /^\/hospital\/[\w-]+\/outside\//.test(url)
  return isIpOrLocalhost && (!origin || origin === `http://${host}` || isFrameRequest)
}

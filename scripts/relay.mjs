// The relay without the local hospital, to stand behind a web server: see docs/deployment.md.
import { createServer } from 'node:http'
import { buffer } from 'node:stream/consumers'
import { loadEnv, runnerImport } from 'vite'

const hosts = (loadEnv('production', '.').VITE_RELAY_HOSTS ?? '').split(',').filter(Boolean)
const port = Number(process.env.PORT || 8081)
/** @type {{ module: typeof import('../hospital/relay') }} */
const { module } = await runnerImport('./hospital/relay.ts')

createServer(async (request, response) => {
  try {
    const { url, method } = request
    const headers = /** @type {Record<string, string>} */ (request.headers)
    const body = method === 'GET' ? undefined : new Uint8Array(await buffer(request))
    const answer = await module.relay(new Request(`http://127.0.0.1${url}`, { method, headers, body }), hosts)
    const content = Buffer.from(await answer.arrayBuffer())
    response.writeHead(answer.status, Object.fromEntries(answer.headers)).end(content)
  } catch {
    response.writeHead(400).end('Bad request')
  }
}).listen(port, '127.0.0.1', () => console.log(`Relay on 127.0.0.1:${port} for: ${hosts.join(', ')}`))

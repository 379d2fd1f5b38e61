// Runs the relay alone, without the local hospital, behind a web server: see docs/deployment.md.
import { createServer } from 'node:http'
import { fileURLToPath } from 'node:url'
import { loadEnv, runnerImport } from 'vite'

const allowedHosts = (loadEnv('production', '.').VITE_RELAY_HOSTS ?? '').split(/[\s,]+/).filter(Boolean)

/** @param {string} file */
const loadModule = async file => (await runnerImport(fileURLToPath(new URL(file, import.meta.url)))).module
const { relay } = /** @type {typeof import('../hospital/relay')} */ (await loadModule('../hospital/relay.ts'))
const { answerWith } = /** @type {typeof import('../hospital/http')} */ (
  await loadModule('../hospital/http.ts')
)

const server = createServer((request, response) =>
  answerWith(webRequest => relay(webRequest, allowedHosts), request, response).catch(() =>
    response.writeHead(400).end('Bad request')
  )
)
server.listen(Number(process.env.PORT || 8081), '127.0.0.1', () => {
  const { port } = /** @type {import('node:net').AddressInfo} */ (server.address())
  console.log(`Relay on 127.0.0.1:${port} for: ${allowedHosts.join(', ')}`)
})

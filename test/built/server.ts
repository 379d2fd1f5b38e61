import { execFileSync, spawn } from 'node:child_process'
import http from 'node:http'
import { createServer, type AddressInfo } from 'node:net'

export const outDir = 'node_modules/.built'
const vite = 'node_modules/vite/bin/vite.js'
// With the test runner's own variables, this would be a build for tests.
const env = { PATH: process.env.PATH, TZ: process.env.TZ, NO_COLOR: '1' }

export const buildApp = () =>
  execFileSync(process.execPath, [vite, 'build', '--logLevel', 'warn', '--outDir', outDir], { env })

/** Serves the built app as `npm start` does, in a process and with a hospital of its own. */
export async function serveApp() {
  const PORT = String(await freePort())
  const server = spawn(process.execPath, [vite, 'preview', '--bypass-lock', '--outDir', outDir], {
    env: { ...env, PORT },
    stdio: ['ignore', 'pipe', 'inherit']
  })
  await new Promise((resolve, reject) => {
    server.stdout.on('data', text => String(text).includes('Sample accounts') && resolve(text))
    server.on('exit', reject)
  })
  return { origin: `http://127.0.0.1:${PORT}`, port: Number(PORT), stop: () => server.kill() }
}

/** Starts a proxy in front of a server. It breaks the connection for paths that `isLost` accepts. */
export async function flakyProxy(server: string, isLost: (path: string) => boolean) {
  const proxy = http.createServer((request, response) => {
    const { url = '', method, headers } = request
    if (isLost(url)) return void request.socket.destroy()
    const onward = http.request(server + url, { method, headers }, answer => {
      response.writeHead(answer.statusCode!, answer.headers)
      answer.pipe(response)
    })
    request.pipe(onward.on('error', () => response.destroy()))
  })
  await new Promise<void>(resolve => proxy.listen(0, '127.0.0.1', resolve))
  return { origin: `http://127.0.0.1:${(proxy.address() as AddressInfo).port}`, stop: () => proxy.close() }
}

export async function freePort() {
  const probe = createServer()
  await new Promise<void>(resolve => probe.listen(0, '127.0.0.1', resolve))
  const { port } = probe.address() as AddressInfo
  await new Promise(resolve => probe.close(resolve))
  return port
}

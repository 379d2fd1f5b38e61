import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Duplex } from 'node:stream'
import { fileURLToPath } from 'node:url'
import { runnerImport, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'

type ServerModule = typeof import('./server')

const hospitalFolder = fileURLToPath(new URL('.', import.meta.url))

/** Addresses of the local hospital. All others below /hospital/ are source files that page tests import. */
const hospitalPathPattern = /^\/hospital\/[\w-]+\/(service2?|outside|files|control|live|try)(?=[/?]|$)/
const isForHospitalServer = ({ url = '' }: IncomingMessage) =>
  hospitalPathPattern.test(url) || url.startsWith('/relay?')

/** Serves the local hospital in development, beside the built app and in page tests. */
export function localHospital(): Plugin {
  let serverPromise: Promise<ServerModule> | undefined
  const loadServer = () =>
    (serverPromise ??= runnerImport<ServerModule>(`${hospitalFolder}server.ts`).then(({ module }) => module))

  function serveHospital(server: ViteDevServer | PreviewServer) {
    server.middlewares.use((request: IncomingMessage, response: ServerResponse, next) => {
      if (!isForHospitalServer(request)) return next()
      loadServer()
        .then(({ respond }) => respond(request, response))
        .catch(next)
    })
    server.httpServer?.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) => {
      // Without a listener, a broken connection would end the process.
      socket.on('error', () => socket.destroy())
      if (!isForHospitalServer(request)) return
      loadServer()
        .then(({ connect }) => connect(request, socket, head))
        .catch(() => socket.destroy())
    })
    const printUrls = server.printUrls.bind(server)
    server.printUrls = () => {
      printUrls()
      loadServer()
        .then(({ printAccounts }) => printAccounts(server.resolvedUrls?.local[0] ?? '/'))
        .catch(error => server.config.logger.error(String(error)))
    }
  }

  return {
    name: 'hospital',
    configResolved({ env }) {
      // The hospital's code doesn't read the .env files itself.
      if (env.VITE_RELAY_HOSTS) process.env.VITE_RELAY_HOSTS = env.VITE_RELAY_HOSTS
    },
    configurePreviewServer: serveHospital,
    configureServer(server) {
      serveHospital(server)
      server.watcher.on('all', (_event, file) => {
        if (file.startsWith(hospitalFolder) && !file.endsWith('.test.ts')) serverPromise = undefined
      })
    }
  }
}

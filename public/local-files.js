// Service worker that serves the app's private files as "local/<space>/<path>", so that pages can show them like any
// picture. They are in the IndexedDB database "shell/<space>" (src/shell/databaseConnection.ts).

importScripts('notifications.js')

const root = new URL('local/', self.registration.scope)

self.addEventListener('install', event => {
  self.skipWaiting()
  // In Chromium, all other requests bypass this worker. In WebKit it must handle them, to retry failed files.
  if (navigator.userAgentData)
    event.addRoutes?.({
      condition: { not: { urlPattern: new URLPattern({ pathname: `${root.pathname}*` }) } },
      source: 'network'
    })
})

self.addEventListener('activate', event => event.waitUntil(self.clients.claim()))

self.addEventListener('fetch', event => {
  const { request } = event
  if (request.url.startsWith(root.href)) event.respondWith(answer(request))
  // WebKit never requests a failed file of the app again, so the worker does.
  else if (/\/assets\/[^?]+\.(js|css|wasm)(\?|$)/.test(request.url)) event.respondWith(onceThere(event))
})

/**
 * Whether the response is not the requested file but, for example, a Wi-Fi's sign-in page or a gateway's notice. The
 * app's own page doesn't count: some servers answer with it for a file that they don't have.
 */
async function isStandIn(found) {
  if (!found.ok) return found.status >= 500
  const isPage = found.headers.get('content-type')?.startsWith('text/html')
  return isPage && !(await found.clone().text()).includes('<title>禾苗台</title>')
}

/** Requests a file until it has arrived whole, for at least half an hour unless its page closes. */
async function onceThere({ request, clientId }) {
  let wasPageOpen = false
  // WebKit doesn't report that a page has closed, and the page's stalled requests would block those of the next one.
  async function hasPageClosed() {
    const isPageOpen = !!(await self.clients.get(clientId))
    wasPageOpen ||= isPageOpen
    return wasPageOpen && !isPageOpen
  }
  hasPageClosed()
  let patience = 30_000
  let { cache } = request
  for (let tries = 1; tries < 400; tries++) {
    const began = Date.now()
    const found = await fetchWhole(request, patience, hasPageClosed, cache)
    if (found && !(await isStandIn(found))) return found
    // The wrong response may have been cached.
    if (found) cache = 'reload'
    if (Date.now() - began > patience) patience = Math.min(patience * 2, 120_000)
    await new Promise(resolve => setTimeout(resolve, Math.min(tries, 5) * 1000))
    if (await hasPageClosed()) break
  }
  return Response.error()
}

/** When data last arrived for any file. Files may load in turn, so none has stalled while another receives data. */
let received = 0

/** Fetches a file to its end. Returns undefined if the connection breaks or stalls. */
async function fetchWhole(request, patience, hasPageClosed, cache) {
  const stop = new AbortController()
  const began = Date.now()
  const watch = setInterval(async () => {
    if (Date.now() - Math.max(began, received) > patience || (await hasPageClosed())) stop.abort()
  }, 1000)
  try {
    const found = await fetch(request, { signal: stop.signal, cache })
    const reader = found.clone().body?.getReader()
    while (reader && !(await reader.read()).done) received = Date.now()
    return found
  } catch {
    return undefined
  } finally {
    clearInterval(watch)
  }
}

async function answer(request) {
  const { pathname } = new URL(request.url)
  const [space, ...path] = pathname.slice(root.pathname.length).split('/').map(decodeURIComponent)
  const file = await read(`shell/${space}`, path.join('/')).catch(() => undefined)
  if (!file) return new Response('', { status: 404 })
  // A file from outside must not run as a page of the app.
  const headers = {
    'content-type': file.type,
    'content-security-policy': 'sandbox',
    'accept-ranges': 'bytes'
  }
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(request.headers.get('range') ?? '') ?? []
  if (!from) return new Response(file, { headers })
  const part = file.slice(Number(from), to ? Number(to) + 1 : file.size)
  headers['content-range'] = `bytes ${from}-${Number(from) + part.size - 1}/${file.size}`
  return new Response(part, { status: 206, headers })
}

async function read(name, key) {
  const opening = indexedDB.open(name)
  // Must not create a missing database: an empty one would keep the app from creating its own.
  opening.onupgradeneeded = () => opening.transaction.abort()
  const database = await result(opening)
  try {
    const transaction = database.transaction(['texts', 'blobs'])
    const [text, blob] = await Promise.all(
      ['texts', 'blobs'].map(table => result(transaction.objectStore(table).get(key)))
    )
    return text === undefined ? blob : new Blob([text], { type: 'text/plain;charset=utf-8' })
  } finally {
    database.close()
  }
}

function result(request) {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

// Serves the private files of the app, "local/<space>/<path>", from the browser's database (src/shell/connection.ts),
// so that their addresses can be drawn like those of any picture.

importScripts('notifications.js')

const root = new URL('local/', self.registration.scope)

self.addEventListener('install', event => {
  self.skipWaiting()
  // In Chromium nothing else the app loads waits for this worker. WebKit needs it, also once it knows routes.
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
  // WebKit never asks again for a file of the app that it couldn't have once.
  else if (/\/assets\/[^?]+\.(js|css|wasm)(\?|$)/.test(request.url)) event.respondWith(onceThere(event))
})

/**
 * A network's sign-in page or a gateway's notice stands in for any file, until it is taken away. Some servers answer the
 * app's own page for a file that they don't have.
 */
async function isStandIn(found) {
  if (!found.ok) return found.status >= 500
  const isPage = found.headers.get('content-type')?.startsWith('text/html')
  return isPage && !(await found.clone().text()).includes('<title>禾苗台</title>')
}

/** What the line loses, breaks off or lets hang comes when it is good again, if within half an hour. */
async function onceThere({ request, clientId }) {
  let wasThere = false
  // WebKit doesn't tell when a page has gone, and what hangs for it would keep the next one from the line.
  async function isLeft() {
    const isThere = !!(await self.clients.get(clientId))
    wasThere ||= isThere
    return wasThere && !isThere
  }
  isLeft()
  let patience = 30_000
  let { cache } = request
  for (let tries = 1; tries < 400; tries++) {
    const began = Date.now()
    const found = await fetchWhole(request, patience, isLeft, cache)
    if (found && !(await isStandIn(found))) return found
    // What stands in for it may have been cached.
    if (found) cache = 'reload'
    if (Date.now() - began > patience) patience = Math.min(patience * 2, 120_000)
    await new Promise(resolve => setTimeout(resolve, Math.min(tries, 5) * 1000))
    if (await isLeft()) break
  }
  return Response.error()
}

/** On a thin line a file waits for the others: it hangs only when none of them moves. */
let heard = 0

/** Nothing where the line breaks or hangs. */
async function fetchWhole(request, patience, isLeft, cache) {
  const stop = new AbortController()
  const began = Date.now()
  const watch = setInterval(async () => {
    if (Date.now() - Math.max(began, heard) > patience || (await isLeft())) stop.abort()
  }, 1000)
  try {
    const found = await fetch(request, { signal: stop.signal, cache })
    const parts = found.clone().body?.getReader()
    while (parts && !(await parts.read()).done) heard = Date.now()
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
  // Where there is none, an empty one would keep the app from making its own.
  opening.onupgradeneeded = () => opening.transaction.abort()
  const database = await result(opening)
  try {
    const view = database.transaction(['texts', 'blobs'])
    const [text, blob] = await Promise.all(
      ['texts', 'blobs'].map(table => result(view.objectStore(table).get(key)))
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

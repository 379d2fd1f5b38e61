// A tapped notification brings the app to the front, or starts it, and tells it what the notification was about.

/** Taps that the app has not fetched yet. The browser keeps this script running for them. */
const taps = []

self.addEventListener('notificationclick', event => {
  const { notification } = event
  notification.close()
  const { title, body: text, data: tapped } = notification
  event.waitUntil(new Promise(taken => taps.push({ tap: { tapped, title, text }, taken })))
  event.waitUntil(showApp())
})

const isApp = ({ url }) => url.replace(/(index\.html)?([?#].*)?$/, '') === self.registration.scope

async function showApp() {
  const pages = await self.clients.matchAll({ type: 'window' })
  const app = pages.find(isApp)
  if (!app) return self.clients.openWindow(self.registration.scope)
  // An app that is still starting misses this message, and asks for the taps once it listens.
  app.postMessage('tapped')
  return app.focus()
}

self.addEventListener('message', ({ data, source }) => {
  if (data !== 'tapped') return
  for (const { tap, taken } of taps.splice(0)) {
    source.postMessage(tap)
    taken()
  }
})

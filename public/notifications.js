// A tapped notification brings the app to the front, or starts it, and tells it what the notification was about.

let tapped

self.addEventListener('notificationclick', event => {
  event.notification.close()
  tapped = event.notification.data
  event.waitUntil(showApp())
})

const isApp = ({ url }) => url.replace(/(index\.html)?([?#].*)?$/, '') === self.registration.scope

async function showApp() {
  const pages = await self.clients.matchAll({ type: 'window' })
  const app = pages.find(isApp)
  if (!app) return self.clients.openWindow(self.registration.scope)
  handOver(app)
  return app.focus()
}

// An app that has just started asks when it is ready to act.
self.addEventListener('message', event => handOver(event.source))

function handOver(app) {
  if (tapped) app.postMessage({ tapped })
  tapped = undefined
}

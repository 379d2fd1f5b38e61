// A tapped notification brings the app to the front, or starts it, and tells it what the notification was about.

let tapped

self.addEventListener('notificationclick', event => {
  event.notification.close()
  tapped = event.notification.data
  event.waitUntil(showApp())
})

async function showApp() {
  const [app] = await self.clients.matchAll({ type: 'window' })
  if (!app) return self.clients.openWindow(self.registration.scope)
  await app.focus()
  handOver(app)
}

// An app that has just started asks when it is ready to act.
self.addEventListener('message', event => handOver(event.source))

function handOver(app) {
  if (tapped) app.postMessage({ tapped })
  tapped = undefined
}

import { files } from './files'

/** Makes the local paths of files work in `<img src>`: a service worker answers these requests. */
export function serveLocalPaths() {
  navigator.serviceWorker?.register(`${import.meta.env.BASE_URL}local-files.js`).catch(() => {})
  window.addEventListener('error', showWithoutWorker, true)
}

/** Shows a local file without the service worker, where the browser allows none or it isn't active yet. */
async function showWithoutWorker(event: Event) {
  const element = event.target
  if (!(element instanceof HTMLImageElement || element instanceof HTMLMediaElement)) return
  const source = element.getAttribute('src') ?? ''
  const path = files.fromLocalPath(source)
  if (!files.exists(path)) return
  event.stopPropagation()
  const file = await files.read(path)
  if (file && element.getAttribute('src') === source) element.src = URL.createObjectURL(file)
}

import { files } from './files'

/** Makes local paths drawable: a worker answers them like pictures of the server. */
export function serveLocalPaths() {
  navigator.serviceWorker?.register(`${import.meta.env.BASE_URL}local-files.js`).catch(() => {})
  window.addEventListener('error', drawDirectly, true)
}

/** Until the worker is in charge, and where the browser allows none, the page steps in for it. */
async function drawDirectly(event: Event) {
  const element = event.target
  if (!(element instanceof HTMLImageElement || element instanceof HTMLMediaElement)) return
  const source = element.getAttribute('src') ?? ''
  const path = files.fromLocalPath(source)
  if (!files.exists(path)) return
  event.stopPropagation()
  const file = await files.read(path)
  if (file && element.getAttribute('src') === source) element.src = URL.createObjectURL(file)
}

import { createApp } from 'vue'
import Shell from './Shell.vue'
import { openWindow, windows, type WindowOptions } from './windows'

/** Shows the app with its first window, `root`. */
export function startShell(element: HTMLElement, first: Omit<WindowOptions, 'name'>) {
  windows.length = 0
  openWindow({ ...first, name: 'root', animation: 'none' })
  const app = createApp(Shell)
  app.mount(element)
  return app
}

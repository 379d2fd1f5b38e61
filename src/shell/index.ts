import { createApp } from 'vue'
import Shell from './Shell.vue'
import { openWindow, windows, type WindowOptions } from './windows'

/** Shows the app with its first window, `root`. */
export function startShell(element: HTMLElement, firstWindowOptions: Omit<WindowOptions, 'name'>) {
  windows.length = 0
  openWindow({ ...firstWindowOptions, name: 'root', animation: 'none' })
  const app = createApp(Shell)
  app.mount(element)
  return app
}

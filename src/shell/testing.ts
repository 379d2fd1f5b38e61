type Shell = typeof import('./persist') &
  typeof import('./storage') &
  typeof import('./preferences') &
  typeof import('./files') &
  typeof import('./http') &
  typeof import('./sql') &
  typeof import('./download') &
  typeof import('./downloads')

const moduleNames = ['persist', 'storage', 'preferences', 'files', 'http', 'sql', 'download', 'downloads']

/** The shell in a page of its own, which a test can reload as a user would. `globals` replace what the browser offers. */
export async function openApp(storageSpace: string, globals = {}) {
  const frame = document.createElement('iframe')
  Object.assign(frame, { globals })
  const waitForNextStart = () =>
    new Promise<Shell>(resolve => {
      frame.addEventListener('started', () => resolve((frame.contentWindow as any).shell), { once: true })
    })
  frame.srcdoc = `<script type="module">
    for (const [name, value] of Object.entries(frameElement.globals)) {
      Object.defineProperty(window, name, { value })
    }
    window.__vitest_browser_runner__ = { wrapDynamicImport: load => load() }
    const parts = await Promise.all(${JSON.stringify(moduleNames)}.map(part => import('/src/shell/' + part + '.ts')))
    window.shell = Object.assign({}, ...parts)
    await shell.loadShell({ space: '${storageSpace}' })
    frameElement.dispatchEvent(new Event('started'))
  </script>`
  const firstStart = waitForNextStart()
  document.body.append(frame)
  return {
    ...(await firstStart),
    window: frame.contentWindow as Window & typeof globalThis,
    /** Resolves to the shell of the page's next start. */
    waitForNextStart,
    /** Reloads at once, whatever is still being saved. */
    reload() {
      const nextShell = waitForNextStart()
      frame.contentWindow!.location.reload()
      return nextShell
    }
  }
}

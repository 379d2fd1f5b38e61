type Shell = typeof import('./persist') &
  typeof import('./storage') &
  typeof import('./preferences') &
  typeof import('./files') &
  typeof import('./http') &
  typeof import('./sql') &
  typeof import('./download') &
  typeof import('./downloads')

const parts = ['persist', 'storage', 'preferences', 'files', 'http', 'sql', 'download', 'downloads']

/** The shell in a page of its own, which a test can reload as a user would. `globals` replace what the browser offers. */
export async function openApp(space: string, globals = {}) {
  const frame = document.createElement('iframe')
  Object.assign(frame, { globals })
  const started = () =>
    new Promise<Shell>(resolve => {
      frame.addEventListener('started', () => resolve((frame.contentWindow as any).shell), { once: true })
    })
  frame.srcdoc = `<script type="module">
    for (const [name, value] of Object.entries(frameElement.globals)) {
      Object.defineProperty(window, name, { value })
    }
    window.__vitest_browser_runner__ = { wrapDynamicImport: load => load() }
    const parts = await Promise.all(${JSON.stringify(parts)}.map(part => import('/src/shell/' + part + '.ts')))
    window.shell = Object.assign({}, ...parts)
    await shell.loadShell({ space: '${space}' })
    frameElement.dispatchEvent(new Event('started'))
  </script>`
  const first = started()
  document.body.append(frame)
  return {
    ...(await first),
    window: frame.contentWindow as Window & typeof globalThis,
    /** Resolves to the shell of the page's next start. */
    started,
    /** Reloads at once, whatever is still being saved. */
    reload() {
      const next = started()
      frame.contentWindow!.location.reload()
      return next
    }
  }
}

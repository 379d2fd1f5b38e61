import areas, { type Area } from 'virtual:areas'
import type { Component } from 'vue'
import LoadingWindow from '@/kit/windows/LoadingWindow.vue'
import { pageWindow } from '@/kit/windows/pageWindow'
import { PLACEHOLDER_PAGE, registerArea, registerPages } from '@/shell/registry'

/** Pages that users see first are part of the app's first script. */
const firstFiles = import.meta.glob<Component>(
  ['./index_win.vue', './Login/Guide.vue', './Login/Login_win.vue'],
  { eager: true, import: 'default' }
)
/** The page that shows the shared blocks to developers. A build for users leaves it out. */
const blocks = import.meta.env.MODE === 'production' ? {} : import.meta.glob<Component>('./Blocks_win.vue')

/** A folder with a lower-case name groups a feature and is no part of the address. */
const addressOf = (file: string) => `html/${file.replace(/^(\.|\/src\/html)\/|\b[a-z]\w*\/|\.vue$/g, '')}`

const pagesOf = ({ files, tables }: Area) =>
  Object.fromEntries([
    ...Object.entries(files).map(([file, page]) => [addressOf(file), page]),
    ...Object.values(tables).flatMap(rows =>
      Object.entries(rows).map(([address, row]) => [address, 'page' in row ? row.page : pageWindow(row)])
    )
  ])

/**
 * A new address for a file, so that the browser requests it again. Under the old one, the request may wait for
 * minutes on a stalled connection, and WebKit never requests a failed file again.
 */
const retryAddress = (address: string) => `${address}?${Date.now()}`

const replaced = new Set<HTMLLinkElement>()

/** Whether a style sheet has failed to load. It is then empty, or throws when its rules are read. */
function isMissing(link: HTMLLinkElement) {
  try {
    return !replaced.has(link) && !link.sheet?.cssRules.length
  } catch {
    return true
  }
}

async function reloadStyle(link: HTMLLinkElement) {
  const next = Object.assign(link.cloneNode() as HTMLLinkElement, { href: retryAddress(link.href) })
  link.after(next)
  await new Promise((onload, onerror) => Object.assign(next, { onload, onerror }))
  replaced.add(link)
}

async function reloadArea(file: string): Promise<Area> {
  const styles = document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]:not([href*="?"])')
  const missing = [...styles].filter(isMissing)
  const [area] = await Promise.all([
    import(/* @vite-ignore */ retryAddress(file)),
    ...missing.map(reloadStyle)
  ])
  return area
}

/**
 * Makes WebKit forget a file that failed to load, or a notice that came in its place. A reload isn't enough, only a
 * request of another kind, such as this `fetch`. iPhones need this where no service worker retries files: without
 * https, or in a chat program's own browser.
 */
function forgetFailures() {
  for (const { href } of document.querySelectorAll<HTMLLinkElement>('link[rel=modulepreload]')) {
    const stop = new AbortController()
    fetch(href, { signal: stop.signal }).catch(() => {})
    stop.abort()
  }
}

/** Makes every page known by its address. A page is a file, or a row in a table of windows. */
export function registerAllPages(): void {
  addEventListener('vite:preloadError', forgetFailures)
  registerPages({
    ...pagesOf({ files: { ...blocks, ...firstFiles }, tables: {} }),
    [PLACEHOLDER_PAGE]: LoadingWindow
  })
  for (const [name, load] of Object.entries(areas))
    registerArea(name === 'home' ? 'html' : `html/${name}`, isRetry => {
      const preloaded = document.querySelector<HTMLLinkElement>(`link[rel=modulepreload][href*="/${name}-"]`)
      return (isRetry && preloaded ? reloadArea(preloaded.href) : load()).then(pagesOf)
    })
}

import areaLoaders, { type Area } from 'virtual:areas'
import type { Component } from 'vue'
import LoadingWindow from '@/kit/windows/LoadingWindow.vue'
import { defineWindow } from '@/kit/windows/defineWindow'
import { PLACEHOLDER_ADDRESS, registerArea, registerPages } from '@/shell/registry'

/** Pages that users see first are part of the app's first script. */
const firstPageFiles = import.meta.glob<Component>(
  ['./index_win.vue', './Login/Guide.vue', './Login/Login_win.vue'],
  { eager: true, import: 'default' }
)
/** The page that shows the shared blocks to developers. A build for users leaves it out. */
const blocksPageFiles =
  import.meta.env.MODE === 'production' ? {} : import.meta.glob<Component>('./Blocks_win.vue')

/** A folder with a lower-case name groups a feature and is no part of the address. */
const addressOf = (file: string) => `html/${file.replace(/^(\.|\/src\/html)\/|\b[a-z]\w*\/|\.vue$/g, '')}`

const pagesOf = ({ files, tables }: Area) =>
  Object.fromEntries([
    ...Object.entries(files).map(([file, page]) => [addressOf(file), page]),
    ...Object.values(tables).flatMap(windowTable =>
      Object.entries(windowTable).map(([address, row]) => [
        address,
        'page' in row ? row.page : defineWindow(row)
      ])
    )
  ])

/**
 * A new address for a file, so that the browser requests it again. Under the old one, the request may wait for
 * minutes on a stalled connection, and WebKit never requests a failed file again.
 */
const toRetryAddress = (address: string) => `${address}?${Date.now()}`

const replacedLinks = new Set<HTMLLinkElement>()

/** Whether a style sheet has failed to load. It is then empty, or throws when its rules are read. */
function isStyleMissing(link: HTMLLinkElement) {
  try {
    return !replacedLinks.has(link) && !link.sheet?.cssRules.length
  } catch {
    return true
  }
}

async function reloadStyle(link: HTMLLinkElement) {
  const newLink = Object.assign(link.cloneNode() as HTMLLinkElement, { href: toRetryAddress(link.href) })
  link.after(newLink)
  await new Promise((onload, onerror) => Object.assign(newLink, { onload, onerror }))
  replacedLinks.add(link)
}

async function reloadArea(scriptAddress: string): Promise<Area> {
  const styleLinks = document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]:not([href*="?"])')
  const missingLinks = [...styleLinks].filter(isStyleMissing)
  const [area] = await Promise.all([
    import(/* @vite-ignore */ toRetryAddress(scriptAddress)),
    ...missingLinks.map(reloadStyle)
  ])
  return area
}

/**
 * Makes WebKit forget a file that failed to load, or a notice that came in its place. A reload isn't enough, only a
 * request of another kind, such as this `fetch`. iPhones need this where no service worker retries files: without
 * https, or in a chat program's own browser.
 */
function forgetFailedFiles() {
  for (const { href } of document.querySelectorAll<HTMLLinkElement>('link[rel=modulepreload]')) {
    const abortController = new AbortController()
    fetch(href, { signal: abortController.signal }).catch(() => {})
    abortController.abort()
  }
}

/** Makes every page known by its address. A page is a file, or a row in a table of windows. */
export function registerAllPages(): void {
  addEventListener('vite:preloadError', forgetFailedFiles)
  registerPages({
    ...pagesOf({ files: { ...blocksPageFiles, ...firstPageFiles }, tables: {} }),
    [PLACEHOLDER_ADDRESS]: LoadingWindow
  })
  for (const [areaName, loadArea] of Object.entries(areaLoaders))
    registerArea(areaName === 'home' ? 'html' : `html/${areaName}`, isRetry => {
      const preloadLink = document.querySelector<HTMLLinkElement>(
        `link[rel=modulepreload][href*="/${areaName}-"]`
      )
      return (isRetry && preloadLink ? reloadArea(preloadLink.href) : loadArea()).then(pagesOf)
    })
}

import areas, { type Area } from 'virtual:areas'
import type { Component } from 'vue'
import ArrivingWindow from '@/kit/windows/ArrivingWindow.vue'
import { pageWindow } from '@/kit/windows/pageWindow'
import { ARRIVING, registerArea, registerPages } from '@/shell/registry'

/** The pages seen first come with the app itself. */
const firstFiles = import.meta.glob<Component>(
  ['./index_win.vue', './Login/Guide.vue', './Login/Login_win.vue'],
  { eager: true, import: 'default' }
)
/** What the pages are made of, shown to whoever works on them; a build for users has none of it. */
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
 * Another address for the same file: on a line that has gone silent the browser waits for the first one for minutes, and
 * WebKit never asks again for one that failed.
 */
const afresh = (address: string) => `${address}?${Date.now()}`

const replaced = new Set<HTMLLinkElement>()

/** A style that has failed has a sheet too: an empty one, or one that nobody may read. */
function isMissing(link: HTMLLinkElement) {
  try {
    return !replaced.has(link) && !link.sheet?.cssRules.length
  } catch {
    return true
  }
}

async function styleAgain(link: HTMLLinkElement) {
  const next = Object.assign(link.cloneNode() as HTMLLinkElement, { href: afresh(link.href) })
  link.after(next)
  await new Promise((onload, onerror) => Object.assign(next, { onload, onerror }))
  replaced.add(link)
}

async function loadAgain(file: string): Promise<Area> {
  const styles = document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]:not([href*="?"])')
  const missing = [...styles].filter(isMissing)
  const [area] = await Promise.all([import(/* @vite-ignore */ afresh(file)), ...missing.map(styleAgain)])
  return area
}

/**
 * In a chat program's own browser, or without https, an iPhone has no worker that waits for a lost file. WebKit then keeps
 * the failure, or the notice that came in its place, even after a reload, until the file is asked for in another way.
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
    [ARRIVING]: ArrivingWindow
  })
  for (const [name, load] of Object.entries(areas))
    registerArea(name === 'home' ? 'html' : `html/${name}`, isAgain => {
      const asked = document.querySelector<HTMLLinkElement>(`link[rel=modulepreload][href*="/${name}-"]`)
      return (isAgain && asked ? loadAgain(asked.href) : load()).then(pagesOf)
    })
}

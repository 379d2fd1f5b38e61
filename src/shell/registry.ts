import type { Component } from 'vue'
import { whenIdle } from './whenIdle'

type Loader = () => Promise<{ default: Component }>
type Pages = Record<string, Loader | Component>
/** `isRetry`: the first request has failed, or is still pending. */
type AreaLoader = (isRetry?: boolean) => Promise<Pages>

/** Loaders of areas not loaded yet, by folder: `html/Patient`. */
const areas = new Map<string, AreaLoader>()
const loaders = new Map<string, Loader>()
const loaded = new Map<string, Component>()

/** Makes pages known by their address, for example `html/Patient/InPatientDetail_win`. */
export function registerPages(pages: Pages): void {
  for (const [address, page] of Object.entries(pages)) {
    if (typeof page === 'function') loaders.set(address, page as Loader)
    else loaded.set(address, page)
  }
}

/** Registers a folder of pages such as `html/Patient`. `load` runs when the first of these pages is needed. */
export function registerArea(folder: string, load: AreaLoader): void {
  areas.set(folder, load)
}

const areaOf = (address: string) => address.split('/').slice(0, -1).slice(0, 2).join('/')

async function fetchArea(folder: string, isRetry?: boolean) {
  const pages = Object.entries((await areas.get(folder)?.(isRetry)) ?? {})
  areas.delete(folder)
  registerPages(Object.fromEntries(pages.filter(([one]) => !loaders.has(one) && !loaded.has(one))))
}

/** Areas that are loading. If the same file is requested again meanwhile, WebKit answers with an empty one. */
const loading = new Map<string, Promise<void>>()

function loadArea(folder: string, isRetry?: boolean) {
  const first = loading.get(folder)
  const found = (!isRetry && first) || fetchArea(folder, isRetry)
  loading.set(folder, found)
  const forget = () => loading.get(folder) === found && loading.delete(folder)
  found.then(forget, forget)
  return found
}

/** Folders of the areas to fetch before the others. */
let expected: string[] = []
/** Sets which pages the user is likely to open, so that their areas are fetched first. */
export const expectPages = (addresses: string[]) => void (expected = addresses.map(areaOf))

/**
 * Fetches all areas before they are needed: one after another, while the user leaves the screen alone, and not when
 * the phone is set to save data.
 */
export function fetchAhead(): void {
  if ((navigator as { connection?: { saveData?: boolean } }).connection?.saveData) return
  whenIdle(async () => {
    const next = [...expected, ...areas.keys()].find(folder => areas.has(folder))
    if (!next) return
    const isLoaded = await loadArea(next).then(
      () => true,
      () => false
    )
    setTimeout(fetchAhead, isLoaded ? 0 : 30_000)
  })
}

/** Address of the page that a window shows until its own has been fetched. */
export const PLACEHOLDER_PAGE = 'arriving'

/** The page if it is loaded already, so that a window opened a second time is drawn without a pause. */
export const loadedPage = (address: string) => loaded.get(address)

export async function loadPage(address: string, isRetry?: boolean): Promise<Component | undefined> {
  if (!loaded.has(address) && !loaders.has(address)) await loadArea(areaOf(address), isRetry)
  const page = loaded.get(address) ?? (await loaders.get(address)?.())?.default
  if (page) loaded.set(address, page)
  return page
}

/** Full address of a page that the page `from` names in full or relative to its own folder ('../Patient/X_frm'). */
export function resolvePage(address: string, from = ''): string {
  const path = address.replace(/\.html$/, '')
  if (path.startsWith('html/')) return path
  const folders = from.split('/').slice(0, -1)
  for (const part of path.split('/')) {
    if (part === '..') folders.pop()
    else if (part !== '.' && part !== '') folders.push(part)
  }
  return folders.join('/')
}

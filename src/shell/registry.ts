import type { Component } from 'vue'
import { whenIdle } from './whenIdle'

type PageLoader = () => Promise<{ default: Component }>
type PagesByAddress = Record<string, PageLoader | Component>
/** `isRetry`: the first request has failed, or is still pending. */
type AreaLoader = (isRetry?: boolean) => Promise<PagesByAddress>

/** Loaders of areas not loaded yet, by folder: `html/Patient`. */
const areaLoaders = new Map<string, AreaLoader>()
const pageLoaders = new Map<string, PageLoader>()
const loadedPages = new Map<string, Component>()

/** Makes pages known by their address, for example `html/Patient/InPatientDetail_win`. */
export function registerPages(pages: PagesByAddress): void {
  for (const [address, page] of Object.entries(pages)) {
    if (typeof page === 'function') pageLoaders.set(address, page as PageLoader)
    else loadedPages.set(address, page)
  }
}

/** Registers a folder of pages such as `html/Patient`. `load` runs when the first of these pages is needed. */
export function registerArea(folder: string, load: AreaLoader): void {
  areaLoaders.set(folder, load)
}

const areaFolderOf = (address: string) => address.split('/').slice(0, -1).slice(0, 2).join('/')

async function fetchArea(folder: string, isRetry?: boolean) {
  const pages = Object.entries((await areaLoaders.get(folder)?.(isRetry)) ?? {})
  areaLoaders.delete(folder)
  registerPages(
    Object.fromEntries(pages.filter(([address]) => !pageLoaders.has(address) && !loadedPages.has(address)))
  )
}

/** Areas that are loading. If the same file is requested again meanwhile, WebKit answers with an empty one. */
const loadingAreas = new Map<string, Promise<void>>()

function loadArea(folder: string, isRetry?: boolean) {
  const runningLoad = loadingAreas.get(folder)
  const areaLoad = (!isRetry && runningLoad) || fetchArea(folder, isRetry)
  loadingAreas.set(folder, areaLoad)
  const removeLoad = () => loadingAreas.get(folder) === areaLoad && loadingAreas.delete(folder)
  areaLoad.then(removeLoad, removeLoad)
  return areaLoad
}

/** Folders of the areas to fetch before the others. */
let likelyFolders: string[] = []
/** Sets which pages the user is likely to open, so that their areas are fetched first. */
export const setLikelyPages = (addresses: string[]) => void (likelyFolders = addresses.map(areaFolderOf))

/**
 * Fetches all areas before they are needed: one after another, while the user leaves the screen alone, and not when
 * the phone is set to save data.
 */
export function prefetchAreas(): void {
  if ((navigator as { connection?: { saveData?: boolean } }).connection?.saveData) return
  whenIdle(async () => {
    const nextFolder = [...likelyFolders, ...areaLoaders.keys()].find(folder => areaLoaders.has(folder))
    if (!nextFolder) return
    const isLoaded = await loadArea(nextFolder).then(
      () => true,
      () => false
    )
    setTimeout(prefetchAreas, isLoaded ? 0 : 30_000)
  })
}

/** Address of the page that a window shows until its own has been fetched. */
export const PLACEHOLDER_ADDRESS = 'arriving'

/** The page if it is loaded already, so that a window opened a second time is drawn without a pause. */
export const findLoadedPage = (address: string) => loadedPages.get(address)

export async function loadPage(address: string, isRetry?: boolean): Promise<Component | undefined> {
  if (!loadedPages.has(address) && !pageLoaders.has(address)) await loadArea(areaFolderOf(address), isRetry)
  const page = loadedPages.get(address) ?? (await pageLoaders.get(address)?.())?.default
  if (page) loadedPages.set(address, page)
  return page
}

/** Full address of a page that the page at `baseAddress` names in full or by a relative path ('../Patient/X_frm'). */
export function resolvePageAddress(address: string, baseAddress = ''): string {
  const path = address.replace(/\.html$/, '')
  if (path.startsWith('html/')) return path
  const folders = baseAddress.split('/').slice(0, -1)
  for (const part of path.split('/')) {
    if (part === '..') folders.pop()
    else if (part !== '.' && part !== '') folders.push(part)
  }
  return folders.join('/')
}

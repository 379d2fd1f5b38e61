import type { Component } from 'vue'
import { atRest } from './atRest'

type Loader = () => Promise<{ default: Component }>
type Pages = Record<string, Loader | Component>
/** `isAgain`: the first answer has failed, or is still awaited. */
type AreaLoader = (isAgain?: boolean) => Promise<Pages>

/** By the folder of their pages: `html/Patient`. */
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

/** Makes the pages of a folder, `html/Patient` say, known only when the first of them is asked for. */
export function registerArea(folder: string, load: AreaLoader): void {
  areas.set(folder, load)
}

const areaOf = (address: string) => address.split('/').slice(0, -1).slice(0, 2).join('/')

async function fetchArea(folder: string, isAgain?: boolean) {
  const pages = Object.entries((await areas.get(folder)?.(isAgain)) ?? {})
  areas.delete(folder)
  registerPages(Object.fromEntries(pages.filter(([one]) => !loaders.has(one) && !loaded.has(one))))
}

/** Areas on their way: WebKit gives an empty one to whoever asks for it a second time meanwhile. */
const coming = new Map<string, Promise<void>>()

function loadArea(folder: string, isAgain?: boolean) {
  const first = coming.get(folder)
  const found = (!isAgain && first) || fetchArea(folder, isAgain)
  coming.set(folder, found)
  const forget = () => coming.get(folder) === found && coming.delete(folder)
  found.then(forget, forget)
  return found
}

/** The areas to fetch before the others. */
let wanted: string[] = []
/** Tells which pages the user is likely to open. */
export const expectPages = (addresses: string[]) => void (wanted = addresses.map(areaOf))

/**
 * Fetches all areas before anybody asks for them: one after another, while the user leaves the screen alone, and not
 * where the phone is to save data.
 */
export function fetchAhead(): void {
  if ((navigator as { connection?: { saveData?: boolean } }).connection?.saveData) return
  atRest(async () => {
    const next = [...wanted, ...areas.keys()].find(folder => areas.has(folder))
    if (!next) return
    const isThere = await loadArea(next).then(
      () => true,
      () => false
    )
    setTimeout(fetchAhead, isThere ? 0 : 30_000)
  })
}

/** The page that stands in a window until its own has been fetched. */
export const ARRIVING = 'arriving'

/** The page if it is at hand, so that a window opened a second time is drawn without a pause. */
export const pageAtHand = (address: string) => loaded.get(address)

export async function loadPage(address: string, isAgain?: boolean): Promise<Component | undefined> {
  if (!loaded.has(address) && !loaders.has(address)) await loadArea(areaOf(address), isAgain)
  const page = loaded.get(address) ?? (await loaders.get(address)?.())?.default
  if (page) loaded.set(address, page)
  return page
}

/** Root address of a page that another page names relative to its own folder ('../Patient/X_frm') or from the root. */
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

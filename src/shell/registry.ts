import type { Component } from 'vue'

type Loader = () => Promise<{ default: Component }>
type Pages = Record<string, Loader | Component>

const areas = new Map<string, () => Promise<Pages>>()
const loaders = new Map<string, Loader>()
const loaded = new Map<string, Component>()

/** Makes pages known by their address, for example `html/Patient/InPatientDetail_win`. */
export function registerPages(pages: Pages): void {
  for (const [address, page] of Object.entries(pages)) {
    if (typeof page === 'function') loaders.set(address, page as Loader)
    else loaded.set(address, page)
  }
}

/** Makes pages known only when the first of them is asked for: all whose address begins with `html/Patient/`, say. */
export function registerArea(beginning: string, load: () => Promise<Pages>): void {
  areas.set(beginning, load)
}

async function loadArea(address: string) {
  for (const [beginning, load] of areas) {
    if (!address.startsWith(beginning)) continue
    const pages = Object.entries(await load())
    areas.delete(beginning)
    registerPages(Object.fromEntries(pages.filter(([one]) => !loaders.has(one) && !loaded.has(one))))
  }
}

/** The page if it is at hand, so that a window opened a second time is drawn without a pause. */
export const pageAtHand = (address: string) => loaded.get(address)

export async function loadPage(address: string): Promise<Component | undefined> {
  if (!loaded.has(address) && !loaders.has(address)) await loadArea(address)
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

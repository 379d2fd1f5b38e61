import type { Component } from 'vue'

type Loader = () => Promise<{ default: Component }>

const loaders = new Map<string, Loader>()
const loaded = new Map<string, Component>()

/** Makes pages known by their address, for example `html/Patient/InPatientDetail_win`. */
export function registerPages(pages: Record<string, Loader | Component>): void {
  for (const [address, page] of Object.entries(pages)) {
    if (typeof page === 'function') loaders.set(address, page as Loader)
    else loaded.set(address, page)
  }
}

/** The page if it is at hand, so that a window opened a second time is drawn without a pause. */
export const pageAtHand = (address: string) => loaded.get(address)

export async function loadPage(address: string): Promise<Component | undefined> {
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

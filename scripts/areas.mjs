import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const root = fileURLToPath(new URL('../src/html/', import.meta.url))
const areasId = 'virtual:areas'

/** Maps every page address to its file: the page itself, or the `windows.ts` with its row. */
export function pageAddresses() {
  /** @type {Map<string, string>} */
  const found = new Map()
  for (const entry of readdirSync(root, { recursive: true, encoding: 'utf8' })) {
    const file = entry.replaceAll('\\', '/')
    for (const address of addressesIn(file)) {
      if (found.has(address)) throw new Error(`${address} is in both ${found.get(address)} and ${file}`)
      found.set(address, file)
    }
  }
  return found
}

/** @param {string} file */
function addressesIn(file) {
  if (/(^|\/)parts\//.test(file)) return []
  if (file.endsWith('.vue')) return [`html/${file.replace(/(?<=^|\/)[a-z]\w*\//g, '').slice(0, -4)}`]
  if (!/(^|\/)windows\.ts$/.test(file)) return []
  return [...readFileSync(root + file, 'utf8').matchAll(/^ {2}'(html\/[\w/]+)':/gm)].map(row => row[1])
}

/**
 * Makes a module for every area of `src/html` that lists its pages, so that the app's first script lists only the
 * areas. In a build it also contains the pages, because on a slow connection a request for each would take longer.
 * @returns {import('vite').Plugin}
 */
export function areas() {
  let isForUsers = false
  let isBuilt = false
  return {
    name: 'areas',
    configResolved({ mode, command }) {
      isForUsers = mode === 'production'
      isBuilt = command === 'build'
    },
    buildStart: () => void pageAddresses(),
    resolveId: id => (id.startsWith(areasId) ? `\0${id}` : undefined),
    load(id) {
      if (id === `\0${areasId}`) {
        const names = readdirSync(root).filter(name => /^([A-Z]\w*|home)$/.test(name))
        const wanted = names.filter(name => name !== 'Blocks' || !isForUsers)
        return `export default { ${wanted.map(name => `${name}: () => import('${areasId}/${name}')`)} }`
      }
      if (!id.startsWith(`\0${areasId}/`)) return
      const folder = `/src/html/${id.split('/')[1]}`
      return `
        export const files = import.meta.glob(['${folder}/**/*.vue', '!**/parts/**', '!**/Login/{Guide,Login_win}.vue'], ${isBuilt ? "{ eager: true, import: 'default' }" : '{}'})
        export const tables = import.meta.glob('${folder}/**/windows.ts', { eager: true, import: 'default' })`
    }
  }
}

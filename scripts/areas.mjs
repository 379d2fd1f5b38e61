import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const pagesFolder = fileURLToPath(new URL('../src/html/', import.meta.url))
const areasModuleId = 'virtual:areas'

/** Maps every page address to its file: the page itself, or the `windows.ts` with its row. */
export function mapPagesToFiles() {
  /** @type {Map<string, string>} */
  const fileByAddress = new Map()
  for (const entry of readdirSync(pagesFolder, { recursive: true, encoding: 'utf8' })) {
    const file = entry.replaceAll('\\', '/')
    for (const address of addressesIn(file)) {
      if (fileByAddress.has(address))
        throw new Error(`${address} is in both ${fileByAddress.get(address)} and ${file}`)
      fileByAddress.set(address, file)
    }
  }
  return fileByAddress
}

/** @param {string} file */
function addressesIn(file) {
  if (/(^|\/)parts\//.test(file)) return []
  if (file.endsWith('.vue')) return [`html/${file.replace(/(?<=^|\/)[a-z]\w*\//g, '').slice(0, -4)}`]
  if (!/(^|\/)windows\.ts$/.test(file)) return []
  return [...readFileSync(pagesFolder + file, 'utf8').matchAll(/^ {2}'(html\/[\w/]+)':/gm)].map(
    match => match[1]
  )
}

/**
 * Makes a module for every area of `src/html` that lists its pages, so that the app's first script lists only the
 * areas. In a build it also contains the pages, because on a slow connection a request for each would take longer.
 * @returns {import('vite').Plugin}
 */
export function areasPlugin() {
  let isProduction = false
  let isBuildCommand = false
  return {
    name: 'areas',
    configResolved({ mode, command }) {
      isProduction = mode === 'production'
      isBuildCommand = command === 'build'
    },
    buildStart: () => void mapPagesToFiles(),
    resolveId: id => (id.startsWith(areasModuleId) ? `\0${id}` : undefined),
    load(id) {
      if (id === `\0${areasModuleId}`) {
        const areaNames = readdirSync(pagesFolder).filter(name => /^([A-Z]\w*|home)$/.test(name))
        const includedAreaNames = areaNames.filter(name => name !== 'Blocks' || !isProduction)
        return `export default { ${includedAreaNames.map(name => `${name}: () => import('${areasModuleId}/${name}')`)} }`
      }
      if (!id.startsWith(`\0${areasModuleId}/`)) return
      const folder = `/src/html/${id.split('/')[1]}`
      return `
        export const files = import.meta.glob(['${folder}/**/*.vue', '!**/parts/**', '!**/Login/{Guide,Login_win}.vue'], ${isBuildCommand ? "{ eager: true, import: 'default' }" : '{}'})
        export const tables = import.meta.glob('${folder}/**/windows.ts', { eager: true, import: 'default' })`
    }
  }
}

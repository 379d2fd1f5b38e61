import { openDisk } from './disk'
import { loadFiles, loadPackage } from './files'
import { serveLocalPaths } from './localPaths'

export { restartOtherTabs } from './disk'
export { onStorageTrouble } from './storageTrouble'

/** Loads what pages read at once. `space` keeps accounts and test files in one browser apart. */
export async function loadShell({ space = 'app' } = {}) {
  serveLocalPaths()
  // Browsers short of space clear what nobody has asked them to keep.
  navigator.storage?.persist().catch(() => {})
  await Promise.all([openDisk(space).then(binary => loadFiles(space, binary)), loadPackage()])
}

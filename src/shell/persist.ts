import { openDisk } from './disk'
import { initFiles, loadPackageTexts } from './files'
import { serveLocalPaths } from './localPaths'

export { restartOtherTabs } from './disk'
export { onStorageTrouble } from './storageTrouble'

/** Loads what pages read synchronously. `space` keeps the data of test files in one browser apart. */
export async function loadShell({ space = 'app' } = {}) {
  serveLocalPaths()
  // Otherwise a browser short of storage may delete the app's data.
  navigator.storage?.persist().catch(() => {})
  await Promise.all([openDisk(space).then(binaryPaths => initFiles(space, binaryPaths)), loadPackageTexts()])
}

import { openDisk } from './disk'
import { loadFiles, loadPackage } from './files'

export { onStorageTrouble } from './disk'

/** Loads what pages read at once. `space` keeps accounts and test files in one browser apart. */
export async function loadShell({ space = 'app' } = {}) {
  void navigator.serviceWorker?.register(import.meta.env.BASE_URL + 'local-files.js')
  await Promise.all([openDisk(space).then(binary => loadFiles(space, binary)), loadPackage()])
}

import '@/kit/look.css'
import { registerAllPages } from '@/html/pages'
import { startShell } from '@/shell'
import { M_alert } from '@/script/messages'
import { loadShell, onStorageTrouble } from '@/shell/persist'
import { expectPages, fetchAhead, loadPage } from '@/shell/registry'
import { storage } from '@/shell/storage'
import { growTextAreas } from '@/shell/textAreas'
import { openWindow } from '@/shell/windows'

onStorageTrouble(M_alert)
registerAllPages()
growTextAreas()
await loadShell()

expectPages(['html/Patient/InPatientDetail_win'])
async function fetchHome() {
  // What can't be had is asked for again when it opens.
  await loadPage('html/Main_win2').catch(() => {})
  if (import.meta.env.PROD) fetchAhead()
}
/** How long the first picture stands for a home page that doesn't come. */
const PATIENCE = 2000

let page = 'html/index_win'
if (import.meta.env.MODE !== 'production') {
  // While working on the app its address can name the page to begin with (/#html/Blocks_win), and a script can
  // open any page above the others.
  page = location.hash.slice(1) || page
  addEventListener('open-page', event => {
    const { address, pageParam } = (event as CustomEvent).detail
    openWindow({ name: address.split('/').at(-1), page: address, pageParam, reload: true })
  })
}
const start = () => startShell(document.getElementById('app')!, { page })

if (storage.get('Token')) {
  // Not awaited here: home's own files wait until this one has run.
  const patience = new Promise(resolve => setTimeout(resolve, PATIENCE))
  void Promise.race([fetchHome(), patience]).then(start)
} else {
  // Whoever has to sign in waits for the code: home comes meanwhile, and doesn't hold up the first page.
  addEventListener('pointerdown', fetchHome, { once: true })
  start()
}

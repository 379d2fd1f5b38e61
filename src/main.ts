import '@/kit/look.css'
import { registerAllPages } from '@/html/pages'
import { startShell } from '@/shell'
import { M_alert } from '@/script/messages'
import { loadShell, onStorageTrouble } from '@/shell/persist'
import { setLikelyPages, prefetchAreas, loadPage } from '@/shell/registry'
import { storage } from '@/shell/storage'
import { growTextAreas } from '@/shell/textAreas'
import { openWindow } from '@/shell/windows'

onStorageTrouble(M_alert)
registerAllPages()
growTextAreas()
await loadShell()

setLikelyPages(['html/Patient/InPatientDetail_win'])
async function prefetchPages() {
  // If this fails, the page is fetched again when it opens.
  await loadPage('html/Main_win2').catch(() => {})
  if (import.meta.env.PROD) prefetchAreas()
}
/** How long, in ms, the app's start waits for the home page's code at most. */
const HOME_TIMEOUT = 2000

let firstPage = 'html/index_win'
if (import.meta.env.MODE !== 'production') {
  // Outside production the address can name the first page (/#html/Blocks_win), and a script can open any page.
  firstPage = location.hash.slice(1) || firstPage
  addEventListener('open-page', event => {
    const { address, pageParam } = (event as CustomEvent).detail
    openWindow({ name: address.split('/').at(-1), page: address, pageParam, reload: true })
  })
}
const startApp = () => startShell(document.getElementById('app')!, { page: firstPage })

if (storage.get('Token')) {
  // Not awaited, because the home page's code can't run before this file has ended.
  const timeout = new Promise(resolve => setTimeout(resolve, HOME_TIMEOUT))
  void Promise.race([prefetchPages(), timeout]).then(startApp)
} else {
  // The home page is fetched from the first touch on, so that it doesn't hold up the sign-in page.
  addEventListener('pointerdown', prefetchPages, { once: true })
  startApp()
}

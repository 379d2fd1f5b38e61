import '@/kit/look.css'
import { registerAllPages } from '@/html/pages'
import { startShell } from '@/shell'
import { M_alert } from '@/script/messages'
import { loadShell, onStorageTrouble } from '@/shell/persist'
import { loadPage } from '@/shell/registry'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'

onStorageTrouble(M_alert)
registerAllPages()
await loadShell()
// One that can't be had is asked for again when it opens.
if (storage.get('Token')) ['html/Main_win2', 'html/Main_frm2'].map(page => loadPage(page).catch(() => {}))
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
startShell(document.getElementById('app')!, { page })

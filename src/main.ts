import '@/kit/look.css'
import { pages } from '@/html/pages'
import { startShell } from '@/shell'
import { alert } from '@/shell/dialogs'
import { loadShell, onStorageTrouble } from '@/shell/persist'
import { registerPages } from '@/shell/registry'

onStorageTrouble(text => alert({ title: '提示', text }))
registerPages(pages)
await loadShell()
const page = 'html/index_win'
// While working on the app its address can name the page to begin with: /#html/Blocks_win
const first = import.meta.env.MODE === 'production' ? page : location.hash.slice(1) || page
startShell(document.getElementById('app')!, { page: first })

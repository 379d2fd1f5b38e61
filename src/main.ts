import '@/kit/look.css'
import { pages } from '@/html/pages'
import { startShell } from '@/shell'
import { alert } from '@/shell/dialogs'
import { loadShell, onStorageTrouble } from '@/shell/persist'
import { registerPages } from '@/shell/registry'

onStorageTrouble(text => alert({ title: '提示', text }))
registerPages(pages)
await loadShell()
startShell(document.getElementById('app')!, { page: 'html/index_win' })

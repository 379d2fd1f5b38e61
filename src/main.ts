import '@/kit/look.css'
import { startShell } from '@/shell'
import { pages } from '@/html/pages'
import { registerPages } from '@/shell/registry'

registerPages(pages)
startShell(document.getElementById('app')!, { page: 'html/index_win' })

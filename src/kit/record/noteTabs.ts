import { equals } from '@/script/serviceValue'
import type { ProgressNoteItem } from '@/script/rows/notes'

/** The code of each tab by how its name begins, in the order of the tabs. */
const tabCodes = { 病程: 'BCJL', 病历: 'BLJL', 护理: 'HLJL' } as const

export interface NoteTab {
  code: (typeof tabCodes)[keyof typeof tabCodes]
  title: string
}

/** The tabs that a hospital names, and the one that it names first. */
export function noteTabsOf(names: string[]): { tabs: NoteTab[]; initialTab?: NoteTab } {
  const tabs = Object.entries(tabCodes).flatMap(([prefix, code]) => {
    const title = names.find(name => name.startsWith(prefix))
    return title ? { code, title } : []
  })
  return { tabs, initialTab: names.map(name => tabs.find(({ title }) => title === name)).find(Boolean) }
}

/** Notes are divided only where both kinds have a tab. Then all but the progress notes stand under 病历. */
export function notesOfTab(notes: ProgressNoteItem[], tabs: NoteTab[], { code }: NoteTab) {
  const isSplit = tabs.filter(tab => tab.code !== 'HLJL').length > 1
  return isSplit ? notes.filter(({ LeiXing }) => equals(LeiXing, 'BCJL') === (code === 'BCJL')) : notes
}

import { asText, type ServiceValue } from '@/script/serviceValue'
import { mask } from '@/script/mask'
import type { CaseNote } from '@/script/rows/notes'
import { unusedWindowName, openWindow } from '@/shell/windows'

export interface EditorParams {
  /** The module's name; "语音病历" is written with dictation and imports. */
  type?: string
  /** Absent: a new note about the current patient. */
  item?: CaseNote
}

/** Opens a page of this area in the general window, which takes the page's name unless it is given one. */
export function openInBaseWindow(
  frameName: string,
  pageParam: { title: string; data?: object; rightTitle?: string; allowEdit?: boolean },
  windowName = frameName
) {
  openWindow({
    name: windowName,
    page: 'html/GongYong/Base_win',
    pageParam: { frameName: `../Patient/${frameName}`, ...pageParam },
    reload: true
  })
}

export const openCaseNoteEditor = (
  patientName: string,
  bedNumber: ServiceValue,
  editorParams: EditorParams = {}
) =>
  openInBaseWindow(
    'AddBingLi_frm',
    {
      title: `${mask('name', patientName)}${asText(bedNumber)}(病历)`,
      rightTitle: '完成',
      allowEdit: true,
      data: editorParams
    },
    unusedWindowName('AddBingLi_frm')
  )

export const openCaseNoteList = (noteType?: string) =>
  openInBaseWindow('AddBingLiList_frm', { title: `${noteType || '病历'}记录`, data: { type: noteType } })

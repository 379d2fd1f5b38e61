import { asText, type Loose } from '@/script/loose'
import { mask } from '@/script/mask'
import type { CaseNote } from '@/script/rows/notes'
import { freeName, openWindow } from '@/shell/windows'

export interface EditorParams {
  /** The module's name; "语音病历" is written with dictation and imports. */
  type?: string
  /** Absent: a new note about the current patient. */
  item?: CaseNote
}

/** Opens a page of this area in the general window, which takes the page's name unless it is given one. */
export function openHosted(
  frame: string,
  pageParam: { title: string; data?: object; rightTitle?: string; allowEdit?: boolean },
  name = frame
) {
  openWindow({
    name,
    page: 'html/GongYong/Base_win',
    pageParam: { frameName: `../Patient/${frame}`, ...pageParam },
    reload: true
  })
}

export const openCaseNote = (name: string, bed: Loose, data: EditorParams = {}) =>
  openHosted(
    'AddBingLi_frm',
    {
      title: `${mask('name', name)}${asText(bed)}(病历)`,
      rightTitle: '完成',
      allowEdit: true,
      data
    },
    freeName('AddBingLi_frm')
  )

export const openCaseNotes = (type?: string) =>
  openHosted('AddBingLiList_frm', { title: `${type || '病历'}记录`, data: { type } })

import { useList } from '@/kit/list/useList'
import { usePatient } from '@/kit/patientContext'
import type { ProgressNoteGroup, ProgressNoteItem } from '@/script/rows/notes'
import { session } from '@/script/session'
import { openWindow } from '@/shell/windows'

/** The notes of the window's patient; where a hospital answers them in groups, one group after the other. */
export function useNotes() {
  const { 病人ID: BingRenID, 婴儿ID: YingErID } = usePatient()
  const list = useList<ProgressNoteItem>('GetBingChengList', () => ({ BingRenID, YingErID }), {
    isProgress: true,
    read: (rows: (ProgressNoteItem & ProgressNoteGroup)[]) => rows.flatMap(row => row.BingChengList ?? [row])
  })
  list.reload()
  return list
}

export const openNote = ({ BingChengJLID, BingChengMC }: ProgressNoteItem) =>
  openWindow({
    page: 'html/BingRenXx/BingChengDetailContainer',
    pageParam: { bingChengID: BingChengJLID, userCode: session('OpenID'), bingChengMc: BingChengMC },
    reload: true
  })

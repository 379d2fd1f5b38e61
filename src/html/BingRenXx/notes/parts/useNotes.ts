import { personParams } from '@/kit/list/personParams'
import { useList } from '@/kit/list/useList'
import { usePatient } from '@/kit/patientContext'
import { encryptedNoteFields, openNote, ungroupNotes } from '@/kit/record/notes'
import type { ProgressNoteItem } from '@/script/rows/notes'

export function useNotes() {
  const { 病人ID: BingRenID, 婴儿ID: YingErID } = usePatient()
  const list = useList<ProgressNoteItem>(
    'GetBingChengList',
    () => personParams({ BingRenID }, { YingErID }),
    {
      encryptedFields: encryptedNoteFields,
      toRows: ungroupNotes
    }
  )
  list.reload()
  const openDetail = (note: ProgressNoteItem) => openNote('html/BingRenXx/BingChengDetailContainer', note)
  return { list, openDetail }
}

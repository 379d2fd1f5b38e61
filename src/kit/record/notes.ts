import { asText, type Loose } from '@/script/loose'
import type { ProgressNoteGroup, ProgressNoteItem } from '@/script/rows/notes'
import { session } from '@/script/session'
import { openWindow } from '@/shell/windows'
import { usePatient } from '../patientContext'
import { nameAndBed } from './nameAndBed'

/** What a list of notes may hold encrypted. */
export const encryptedNotes = ['MingCheng', 'BingChengMC', 'BingChengJLID']

/** Where a hospital answers notes in groups; one may have none yet. */
export const isGroup = ({ BingChengList, MingCheng }: ProgressNoteGroup) => !!(BingChengList ?? MingCheng)

/** One group after the other. */
export const ungrouped = (rows: (ProgressNoteItem & ProgressNoteGroup)[]) =>
  rows.flatMap(row => (isGroup(row) ? (row.BingChengList ?? []) : row))

/** Opens a note in the `noteWindow` at that address; `hid` is the hospital of a record from elsewhere. */
export const openNote = (page: string, { BingChengJLID, BingChengMC }: ProgressNoteItem, hid?: string) =>
  openWindow({
    page,
    pageParam: { bingChengID: BingChengJLID, userCode: session('OpenID'), bingChengMc: BingChengMC, hid },
    reload: true
  })

/** The row of the window around a note of the current patient. */
export const noteWindow = ({ bingChengID: id, hid }: { bingChengID: Loose; hid?: string }) => ({
  title: nameAndBed(usePatient()),
  frame: 'BingChengDetail',
  pageParam: { id, hid }
})

/** "MM-dd" and "HH:mm" of a note. */
export function noteTime({ BingChengJLSJ }: ProgressNoteItem) {
  const [date = '', time = ''] = asText(BingChengJLSJ).split(' ')
  return { date, time }
}

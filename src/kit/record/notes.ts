import { asText, type Loose } from '@/script/loose'
import type { ProgressNoteGroup, ProgressNoteItem } from '@/script/rows/notes'
import { session } from '@/script/session'
import { openWindow } from '@/shell/windows'
import { usePatient } from '../patientContext'
import { nameAndBed } from './nameAndBed'

/** Fields that may be encrypted in a list of notes. */
export const encryptedNotes = ['MingCheng', 'BingChengMC', 'BingChengJLID']

/** Some hospitals send groups of notes, which may be empty. */
export const isGroup = ({ BingChengList, MingCheng }: ProgressNoteGroup) => !!(BingChengList ?? MingCheng)

export const ungrouped = (rows: (ProgressNoteItem & ProgressNoteGroup)[]) =>
  rows.flatMap(row => (isGroup(row) ? (row.BingChengList ?? []) : row))

/** Opens a note in the window `page`, described by `noteWindow`. `hid` is the hospital, if it is another one. */
export const openNote = (page: string, { BingChengJLID, BingChengMC }: ProgressNoteItem, hid?: string) =>
  openWindow({
    page,
    pageParam: { bingChengID: BingChengJLID, userCode: session('OpenID'), bingChengMc: BingChengMC, hid },
    reload: true
  })

/** Describes the window around a note of the current patient. */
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

import { asText, type ServiceValue } from '@/script/serviceValue'
import type { ProgressNoteGroup, ProgressNoteItem } from '@/script/rows/notes'
import { session } from '@/script/session'
import { openWindow } from '@/shell/windows'
import { usePatient } from '../patientContext'
import { nameAndBed } from './nameAndBed'

/** Fields that may be encrypted in a list of notes. */
export const encryptedNoteFields = ['MingCheng', 'BingChengMC', 'BingChengJLID']

/** Some hospitals send groups of notes, which may be empty. */
export const isNoteGroup = ({ BingChengList, MingCheng }: ProgressNoteGroup) => !!(BingChengList ?? MingCheng)

export const ungroupNotes = (rows: (ProgressNoteItem & ProgressNoteGroup)[]) =>
  rows.flatMap(row => (isNoteGroup(row) ? (row.BingChengList ?? []) : row))

/** Opens a note in the window `page`, described by `noteWindow`. `hid` is the hospital, if it is another one. */
export const openNote = (page: string, { BingChengJLID, BingChengMC }: ProgressNoteItem, hid?: string) =>
  openWindow({
    page,
    pageParam: { bingChengID: BingChengJLID, userCode: session('OpenID'), bingChengMc: BingChengMC, hid },
    reload: true
  })

/** Describes the window around a note of the current patient. */
export const noteWindow = ({ bingChengID: id, hid }: { bingChengID: ServiceValue; hid?: string }) => ({
  title: nameAndBed(usePatient()),
  frame: 'BingChengDetail',
  pageParam: { id, hid }
})

/** "MM-dd" and "HH:mm" of a note. */
export function noteDateAndTime({ BingChengJLSJ }: ProgressNoteItem) {
  const [date = '', time = ''] = asText(BingChengJLSJ).split(' ')
  return { date, time }
}

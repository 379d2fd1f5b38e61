import type { ProgressNoteItem } from '@/script/rows/notes'
import { session } from '@/script/session'
import { openWindow } from '@/shell/windows'

export const openNote = ({ BingChengJLID, BingChengMC }: ProgressNoteItem, hid?: string) =>
  openWindow({
    page: 'html/Patient/BingChengDetailContainer',
    pageParam: { bingChengID: BingChengJLID, userCode: session('OpenID'), bingChengMc: BingChengMC, hid },
    reload: true
  })

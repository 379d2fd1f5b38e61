import { asText } from '@/script/loose'
import type { MeetingRoom } from '@/script/rows/meetings'
import { storage } from '@/shell/storage'

/** The room that the week view shows, also when it is opened again. */
export function currentRoom(): MeetingRoom | undefined {
  const ID = storage.get('当前会议室ID')
  if (asText(ID)) return { ID, MingCheng: asText(storage.get('当前会议室名称')) }
}

export function keepRoom({ ID, MingCheng }: MeetingRoom): void {
  storage.set('当前会议室ID', ID)
  storage.set('当前会议室名称', MingCheng)
}

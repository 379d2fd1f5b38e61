import { asText } from '@/script/serviceValue'
import type { MeetingRoom } from '@/script/rows/meetings'
import { storage } from '@/shell/storage'

/** The room whose meetings are shown, also when the list is opened again. */
export function findCurrentRoom(): MeetingRoom | undefined {
  const ID = storage.get('当前会议室ID')
  if (asText(ID)) return { ID, MingCheng: asText(storage.get('当前会议室名称')) }
}

export function storeCurrentRoom({ ID, MingCheng }: MeetingRoom): void {
  storage.set('当前会议室ID', ID)
  storage.set('当前会议室名称', MingCheng)
}

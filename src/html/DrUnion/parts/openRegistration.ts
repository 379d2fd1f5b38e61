import type { Loose } from '@/script/loose'
import { openWindow } from '@/shell/windows'

/** Shows the sheet of a booked number. */
export const openRegistration = (预约挂号ID: Loose, 预约医院ID: Loose) =>
  openWindow({ page: 'html/DrUnion/NewMZ/YuYueGhContainer', pageParam: { 预约挂号ID, 预约医院ID } })

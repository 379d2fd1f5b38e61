import { asText, type Loose } from '@/script/loose'
import { openWindow } from '@/shell/windows'
import { setOutpatient } from '../patientContext'
import { placeOf } from './flow'

interface Visit {
  JiuZhenID: Loose
  JiuZhenKH: Loose
  JiuZhenYY?: Loose
}

/** Opens the record of a visit to the clinic: the user's own (`isOwn`) where a list doesn't say which. */
export function openVisit(item: Visit, BingRenXM: string, isOwn = !asText(item.JiuZhenYY)): void {
  const hid = isOwn ? '' : placeOf(item.JiuZhenYY)
  if (hid === undefined) return
  setOutpatient({ ...item, BingRenXM })
  openWindow({ page: 'html/DrUnion/NewMZ/MenZhenXX_win', pageParam: { item, hid }, reload: true })
}

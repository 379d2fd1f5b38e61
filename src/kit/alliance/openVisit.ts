import { asText, type Loose } from '@/script/loose'
import { openWindow } from '@/shell/windows'
import { setOutpatient } from '../patientContext'
import { hidOf } from './flow'

interface Visit {
  JiuZhenID: Loose
  JiuZhenKH: Loose
  JiuZhenYY?: Loose
}

/** Opens the record of a visit to a clinic. `isOwn`: the visit was at the user's hospital. */
export function openVisit(item: Visit, BingRenXM: string, isOwn = !asText(item.JiuZhenYY)): void {
  const hid = isOwn ? '' : hidOf(item.JiuZhenYY)
  if (hid === undefined) return
  setOutpatient({ ...item, BingRenXM })
  openWindow({ page: 'html/DrUnion/NewMZ/MenZhenXX_win', pageParam: { item, hid }, reload: true })
}

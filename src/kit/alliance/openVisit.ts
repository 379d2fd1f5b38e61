import type { Loose } from '@/script/loose'
import { openWindow } from '@/shell/windows'
import { setOutpatient } from '../patientContext'

/** Opens the record of a visit to the clinic. */
export function openVisit(item: { JiuZhenID: Loose; JiuZhenKH: Loose }, BingRenXM: string): void {
  setOutpatient({ ...item, BingRenXM })
  openWindow({ page: 'html/DrUnion/NewMZ/MenZhenXX_win', pageParam: { item }, reload: true })
}

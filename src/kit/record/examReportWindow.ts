import { appService } from '@/script/api'
import { usageLogNames } from '@/script/log'
import type { ServiceValue } from '@/script/serviceValue'

/** Describes the window around one exam report. `url` is for a frame of another folder, `whose` names the patient. */
export const examReportWindow =
  (frame: string, url?: string) =>
  ({ jianChaMc, ...pageParam }: { jianChaId?: ServiceValue; jianChaMc?: string | null; whose?: string }) => {
    appService.moduleClickedLog(usageLogNames.JianChaDetial)
    return { title: jianChaMc ?? '', frame, url, pageParam }
  }

import { appService } from '@/script/api'
import { modules } from '@/script/log'
import type { Loose } from '@/script/loose'

/** Describes the window around one exam report. `url` is for a frame of another folder, `whose` names the patient. */
export const examWindow =
  (frame: string, url?: string) =>
  ({ jianChaMc, ...pageParam }: { jianChaId?: Loose; jianChaMc?: string | null; whose?: string }) => {
    appService.moduleClickedLog(modules.JianChaDetial)
    return { title: jianChaMc ?? '', frame, url, pageParam }
  }

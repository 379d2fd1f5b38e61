import { appService } from '@/script/api'
import { modules } from '@/script/log'
import type { Loose } from '@/script/loose'

/**
 * The row of a window around the frame of one exam report of `whose` name; `url` is for a frame of another folder.
 */
export const examWindow =
  (frame: string, url?: string) =>
  ({ jianChaMc, ...pageParam }: { jianChaId?: Loose; jianChaMc?: string | null; whose?: string }) => {
    appService.moduleClickedLog(modules.JianChaDetial)
    return { title: jianChaMc ?? '', frame, url, pageParam }
  }

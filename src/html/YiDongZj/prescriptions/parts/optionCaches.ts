import { asText, type Loose } from '@/script/loose'
import { storage } from '@/shell/storage'

// The full lists of routes and frequencies are cached during a visit.

export const frequencyCache = 'ydzj_OldPinLv_Param'
export const routeCache = (ChuFangLX: Loose, CaoYaoTSFF: Loose) =>
  `ydzj_OldGetGeiYaoFS_Param${asText(ChuFangLX)}_${asText(CaoYaoTSFF)}` as const

export function cleanYDZJCache(): void {
  for (const type of [0, 1, 2, 4]) for (const flag of ['', 1]) storage.set(routeCache(type, flag), '')
  storage.set(frequencyCache, '')
}

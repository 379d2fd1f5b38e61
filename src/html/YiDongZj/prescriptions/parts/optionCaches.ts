import { asText, type ServiceValue } from '@/script/serviceValue'
import { storage } from '@/shell/storage'

// The full lists of routes and frequencies are cached during a visit.

export const frequencyCacheKey = 'ydzj_OldPinLv_Param'
export const routeCacheKeyOf = (ChuFangLX: ServiceValue, CaoYaoTSFF: ServiceValue) =>
  `ydzj_OldGetGeiYaoFS_Param${asText(ChuFangLX)}_${asText(CaoYaoTSFF)}` as const

export function cleanYDZJCache(): void {
  for (const prescriptionType of [0, 1, 2, 4])
    for (const herbalUsageFlag of ['', 1]) storage.set(routeCacheKeyOf(prescriptionType, herbalUsageFlag), '')
  storage.set(frequencyCacheKey, '')
}

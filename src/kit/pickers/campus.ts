import { valueByHospital } from '@/script/parameters'
import { storage, type StorageKeyOf } from '@/shell/storage'

export type CampusKey = StorageKeyOf<number>
/** What an event carries that tells of a choice. */
export interface CampusChoice {
  ret: { index: number }
}

export const twoCampuses = ['松岗院区', '桐川院区']

/** Hospitals whose lists show one campus at a time. */
const campusesByHospital: Record<string, string[]> = { '0009': twoCampuses }

export const campusNames = () => valueByHospital(campusesByHospital, [])

/** The campus stored under `key`, "1" or "2". undefined without a key, and at a hospital with one campus. */
export function storedCampusNumber(key: CampusKey | ''): string | undefined {
  if (!key || !campusNames().length) return undefined
  const storedNumber = Number(storage.get(key))
  return String(campusNames()[storedNumber - 1] ? storedNumber : 1)
}

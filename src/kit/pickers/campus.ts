import { byHospital } from '@/script/parameters'
import { storage, type KeyOf } from '@/shell/storage'

/** Storage keys of a chosen campus. */
export type CampusKey = KeyOf<number>
/** What an event carries that tells of a choice. */
export interface CampusChoice {
  ret: { index: number }
}

export const twoCampuses = ['松岗院区', '桐川院区']

/** Hospitals whose lists show one campus at a time. */
const campuses: Record<string, string[]> = { '0009': twoCampuses }

export const campusNames = () => byHospital(campuses, [])

/** The campus stored under `key`, "1" or "2". undefined without a key, and at a hospital with one campus. */
export function campusOf(key: CampusKey | ''): string | undefined {
  if (!key || !campusNames().length) return undefined
  const stored = Number(storage.get(key))
  return String(campusNames()[stored - 1] ? stored : 1)
}

const GLUCOSE_WARD = '血糖管理病区'

export interface RecordAccess {
  hospital: string
  /** What the hospital has set for its records. */
  setting: string[]
  isInGlucoseWard: boolean
  /** The record is only read: an earlier stay, one opened from a chat, or one of another hospital. */
  isReadOnly: boolean
}

/** The entries of a record's menu. */
export function recordActions({ hospital, setting, isInGlucoseWard, isReadOnly }: RecordAccess): string[] {
  if (isReadOnly) return []
  if (hospital === '0016') return ['新增病历', '病历下转', '病历上转', '在线帮助']
  return setting.map(entry => (entry === GLUCOSE_WARD ? glucoseEntry(isInGlucoseWard) : entry))
}

/** Offers the opposite of what holds now. */
export const glucoseEntry = (isInGlucoseWard: boolean) =>
  `${isInGlucoseWard ? '移出' : '加入'}${GLUCOSE_WARD}`
export const isGlucoseEntry = (entry: string) => entry.includes(GLUCOSE_WARD)

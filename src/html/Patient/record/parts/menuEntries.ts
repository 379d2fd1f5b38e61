const GLUCOSE_WARD = '血糖管理病区'

export interface MenuOptions {
  hospitalId: string
  /** The menu entries that the hospital has set. */
  configuredEntries: string[]
  isInGlucoseWard: boolean
  /**
   * The record can only be read, because it is of an earlier stay or another hospital, was opened from a chat, or may
   * be either a newborn's or its mother's.
   */
  isReadOnly: boolean
}

export function createMenuEntries({
  hospitalId,
  configuredEntries,
  isInGlucoseWard,
  isReadOnly
}: MenuOptions): string[] {
  if (isReadOnly) return []
  if (hospitalId === '0016') return ['新增病历', '病历下转', '病历上转', '在线帮助']
  return configuredEntries.map(entry => (entry === GLUCOSE_WARD ? glucoseWardEntry(isInGlucoseWard) : entry))
}

/** The menu entry for joining or leaving the glucose ward. */
export const glucoseWardEntry = (isInGlucoseWard: boolean) =>
  `${isInGlucoseWard ? '移出' : '加入'}${GLUCOSE_WARD}`
export const isGlucoseWardEntry = (entry: string) => entry.includes(GLUCOSE_WARD)

import type { Hospital } from '../hospital'
import { memoize } from '../memoize'

/** A description with pictures: the case record of an application for a bed, or what is attached to a mail. */
export interface Attachment {
  description: string
  /** Paths below the hospital's address. */
  picturePaths: string[]
}

/** By their `BingLiID`, the same throughout the alliance. */
export const attachmentsOf = memoize((_: Hospital) => new Map<string, Attachment>())

export function addAttachment(hospital: Hospital, attachment: Attachment): string {
  const id = String(attachmentsOf(hospital).size + 5001)
  attachmentsOf(hospital).set(id, attachment)
  return id
}

import type { Hospital } from '../hospital'
import { oncePer } from '../oncePer'

/** A description with pictures: the case record of an admission, or what is attached to a mail. */
export interface Container {
  description: string
  /** Paths below the hospital's address. */
  pictures: string[]
}

/** By their `BingLiID`, the same throughout the alliance. */
export const containersOf = oncePer((_: Hospital) => new Map<string, Container>())

export function addContainer(hospital: Hospital, container: Container): string {
  const id = String(containersOf(hospital).size + 5001)
  containersOf(hospital).set(id, container)
  return id
}

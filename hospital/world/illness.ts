import { illnesses } from './data/illnesses'
import type { LabItemName } from './data/labItems'
import type { Sex } from './people'

/** 0 for 特级 to 3 for 三级. */
export type CareLevel = 0 | 1 | 2 | 3
export type Condition = '' | '病重' | '病危'

/** A value for good, or how it goes from the first to the second within some days of treatment. */
export type LabCourse =
  | number
  | string
  | [first: number, later: number, days: number]
  | [first: string, later: string, days: number]

export interface Illness {
  /** Departments that admit patients for it; none for what others only bring along. */
  wards?: string[]
  ages: [number, number]
  sex?: Sex
  /** Why the patient came, without the companions. One of several. */
  complaints?: string[]
  /** Days between the first signs and the admission; years for what has lasted long. */
  days?: number
  years?: number
  /** Usual length of a stay in days. */
  stay?: number
  care?: CareLevel
  /** Until a third of the stay is over. */
  condition?: Condition
  operation?: [name: string, day: number]
  /** Illnesses that often come with it. */
  companions?: string[]
  /** What the notes of a stay tell, from the admission on. */
  course?: string[]
  labs?: Partial<Record<LabItemName, LabCourse>>
}

export type IllnessName = keyof typeof illnesses

export const illnessNamed = (name: IllnessName): Illness => illnesses[name]

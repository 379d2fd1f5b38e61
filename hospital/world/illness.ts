import { illnesses } from './data/illnesses'
import type { LabItemName } from './data/labItems'
import type { Sex } from './people'

/** 0 for 特级 to 3 for 三级. */
export type CareLevel = 0 | 1 | 2 | 3
export type Condition = '' | '病重' | '病危'

/** A value that stays, or one that changes from `first` to `later` within some days of treatment. */
export type LabCourse =
  | number
  | string
  | [first: number, later: number, days: number]
  | [first: string, later: string, days: number]

export interface Illness {
  /** Departments that admit patients for the illness; none if it only accompanies other illnesses. */
  departments?: string[]
  ages: [number, number]
  sex?: Sex
  /** Complaints, of which each patient has one. They don't mention the accompanying illnesses. */
  complaints?: string[]
  /** Time from the first signs to the admission: in `symptomDays`, or in `symptomYears` for a chronic illness. */
  symptomDays?: number
  symptomYears?: number
  /** Usual length of a stay in days. */
  stayDays?: number
  careLevel?: CareLevel
  /** Condition in the first half of the stay. */
  condition?: Condition
  operation?: [name: string, day: number]
  /** Illnesses that often accompany this one. */
  comorbidities?: string[]
  /** Texts of the progress notes, from the admission on. */
  progressNotes?: string[]
  labs?: Partial<Record<LabItemName, LabCourse>>
}

export type IllnessName = keyof typeof illnesses

export const illnessNamed = (name: IllnessName): Illness => illnesses[name]

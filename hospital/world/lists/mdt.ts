import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import type { Inpatient } from '../inpatient'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { mdtCases } from './data/mdt'

/** A consultation of a multidisciplinary team. */
export interface Mdt {
  number: number
  /** 1 the "vemu" system, 2 the "his" system. */
  source: number
  patient: Inpatient
  purpose: string
  requested: Date
  /** 0 open, 1 agreed, 2 refused, 4 held. */
  state: number
  opinion?: { text: string; by: Staff; date: Date }
}

export const mdtsOf = oncePer(({ inpatients, began }: Institution): Mdt[] =>
  Object.entries(mdtCases).flatMap(([illness, [purpose, advice]], kind) =>
    inpatients
      .filter(({ problems }) => problems[0].illness === illness)
      .slice(0, 2)
      .map((patient, index) => {
        const random = new Random(`mdt ${patient.empi}`)
        const requested = new Date(random.between(patient.admitted.getTime(), began.getTime()))
        const date = new Date(random.between(requested.getTime(), began.getTime()))
        const isHeld = index === 1 || kind > 3
        return {
          number: 3001 + kind * 2 + index,
          source: index + 1,
          patient,
          purpose,
          requested,
          state: isHeld ? 4 : 0,
          opinion: isHeld ? { text: advice, by: patient.doctor, date } : undefined
        }
      })
  )
)

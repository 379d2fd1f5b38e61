import { memoize } from '../../memoize'
import { Random } from '../../random'
import type { Patient } from '../patient'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { mdtCases } from './data/mdt'

/** A consultation of a multidisciplinary team. */
export interface MdtConsultation {
  consultationNumber: number
  /** 1 the "vemu" system, 2 the "his" system. */
  sourceSystem: number
  patient: Patient
  purpose: string
  requestedAt: Date
  /** 0 open, 1 agreed, 2 refused, 4 held. */
  stateCode: number
  opinion?: { text: string; author: Staff; date: Date }
}

export const mdtConsultationsOf = memoize(({ inpatients, worldStart }: Institution): MdtConsultation[] =>
  Object.entries(mdtCases).flatMap(([illness, [purpose, advice]], illnessIndex) =>
    inpatients
      .filter(({ problems }) => problems[0].illness === illness)
      .slice(0, 2)
      .map((patient, index) => {
        const random = new Random(`mdt ${patient.empi}`)
        const requestedAt = new Date(random.between(patient.admittedAt.getTime(), worldStart.getTime()))
        const date = new Date(random.between(requestedAt.getTime(), worldStart.getTime()))
        const isHeld = index === 1 || illnessIndex > 3
        return {
          consultationNumber: 3001 + illnessIndex * 2 + index,
          sourceSystem: index + 1,
          patient,
          purpose,
          requestedAt,
          stateCode: isHeld ? 4 : 0,
          opinion: isHeld ? { text: advice, author: patient.doctor, date } : undefined
        }
      })
  )
)

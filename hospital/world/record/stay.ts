import type { Inpatient } from '../inpatient'
import type { Institution } from '../institution'

export const DAY = 86_400_000

/** Until when there are entries in a record. */
export const endOfRecord = ({ discharged }: Inpatient, now: Date) => discharged ?? now

/** The id of something in a record: that of the stay, and its number there. */
export const entryId = (patient: Inpatient, number: number) => `${patient.id}-${number}`

/** Finds an entry by such an id among those of its patient. */
export function findEntry<Entry extends { id: string }>(
  institution: Institution,
  id: unknown,
  entriesOf: (patient: Inpatient) => Entry[]
) {
  const patient = institution.inpatient(String(id).split('-')[0])
  const entry = patient && entriesOf(patient).find(one => one.id === id)
  return entry && { patient, ...entry }
}

/** What has happened by now, the newest first. */
export const recorded = <Entry extends { time: Date }>(entries: Entry[], patient: Inpatient, now: Date) =>
  entries.filter(({ time }) => time <= endOfRecord(patient, now)).sort((a, b) => +b.time - +a.time)

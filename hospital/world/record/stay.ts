import type { Patient } from '../patient'
import type { Institution } from '../institution'

export const DAY_IN_MS = 86_400_000

export const endOfRecord = ({ dischargedAt }: Patient, now: Date) => dischargedAt ?? now

/** The id of an entry in a record: the id of the stay, and a number. */
export const entryIdOf = (patient: Patient, number: number) => `${patient.id}-${number}`

export function findRecordEntry<Entry extends { id: string }>(
  institution: Institution,
  id: unknown,
  entriesOf: (patient: Patient) => Entry[]
) {
  const patient = institution.findPatient(String(id).split('-')[0])
  const entry = patient && entriesOf(patient).find(item => item.id === id)
  return entry && { patient, ...entry }
}

/** The entries of a record up to now, the newest first. */
export const selectRecordedEntries = <Entry extends { time: Date }>(
  entries: Entry[],
  patient: Patient,
  now: Date
) => entries.filter(({ time }) => time <= endOfRecord(patient, now)).sort((a, b) => +b.time - +a.time)

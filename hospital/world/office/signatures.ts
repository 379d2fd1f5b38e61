import type { SignatureItem } from '../../../src/script/rows/signatures'
import { addDays, serverDate } from '../../dates'
import { memoizePair } from '../../memoize'
import type { Patient } from '../patient'
import type { Institution } from '../institution'
import { notesOf } from '../record/notes'
import type { Staff } from '../staff'

const WAITING_COUNT = 6
const SIGNED_COUNT = 14

interface PatientDocument {
  patient: Patient
  title: string
  time: Date
  text: string
  /** Absent for an informed-consent document. */
  noteId?: string
}

function documentsToSignOf(patient: Patient): PatientDocument[] {
  const notes = notesOf(patient).map(({ id, title, time, paragraphs }) => ({
    patient,
    title,
    time,
    text: paragraphs.map(paragraph => paragraph.join('：')).join('\n'),
    noteId: id
  }))
  const text = `${patient.name}因${patient.problems[0].illness}入院，已告知病情、诊疗方案及风险。`
  return [{ patient, title: '入院告知书', time: addDays(patient.admittedAt, 0.04), text }, ...notes]
}

/** Residents' documents on a doctor's patients, the newest first; without patients, those of a whole ward. */
export const signatureItemsOf = memoizePair(createSignatureItems)

function createSignatureItems({ inpatients, worldStart }: Institution, user: Staff) {
  const ownPatients = inpatients.filter(({ doctor }) => doctor === user)
  const visibleDepartment = user.visibleDepartments[0] ?? inpatients[0].department
  return (
    ownPatients.length ? ownPatients : inpatients.filter(({ department }) => department === visibleDepartment)
  )
    .flatMap(documentsToSignOf)
    .filter(({ time }) => time < worldStart)
    .sort((a, b) => +b.time - +a.time)
    .slice(0, WAITING_COUNT + SIGNED_COUNT)
    .map(({ patient, title, time, text, noteId }, index): SignatureItem => {
      const signer = index < WAITING_COUNT ? undefined : user
      return {
        ID: index + 1,
        QianMingTS: `${patient.bed}床 ${patient.name} ${title}`,
        QianMingLX: noteId ? 1 : 2,
        QianMingLXMC: noteId ? '病程记录' : '知情文书',
        QianMingZT: signer ? 2 : 1,
        QianMingRLX: 1,
        TongBuSJ: serverDate(time),
        TongBuRXM: patient.resident.name,
        TuiSongSJ: serverDate(time),
        QianMingSJ: signer ? serverDate(new Date(Math.min(+addDays(time, 0.05), +worldStart))) : null,
        QianMingRXM: signer?.name ?? null,
        QianMingRID: user.staffNumber,
        QianMingZSID: null,
        ZhengShuID: null,
        QianMingJG: null,
        YuanWenSJ: text,
        BingRenID: patient.recordNumber,
        BingRenXM: patient.name,
        JiuZhenLX: 2,
        YeWuID: noteId ?? patient.id
      }
    })
}

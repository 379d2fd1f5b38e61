import type { SignatureItem } from '../../../src/script/rows/signatures'
import { addDays, serverDate } from '../../dates'
import { oncePerPair } from '../../oncePer'
import type { Inpatient } from '../inpatient'
import type { Institution } from '../institution'
import { notesOf } from '../record/notes'
import type { Staff } from '../staff'

const WAITING = 6
const SIGNED = 14

interface Writing {
  patient: Inpatient
  title: string
  time: Date
  text: string
  /** Only for a progress note. */
  noteId?: string
}

function writingsOn(patient: Inpatient): Writing[] {
  const notes = notesOf(patient).map(({ id, title, time, paragraphs }) => ({
    patient,
    title,
    time,
    text: paragraphs.map(paragraph => paragraph.join('：')).join('\n'),
    noteId: id
  }))
  const text = `${patient.name}因${patient.problems[0].illness}入院，已告知病情、诊疗方案及风险。`
  return [{ patient, title: '入院告知书', time: addDays(patient.admitted, 0.04), text }, ...notes]
}

/** Residents' documents on a doctor's patients, the newest first; without patients, those of a whole ward. */
export const signatureItemsOf = oncePerPair(queueFor)

function queueFor({ inpatients, began }: Institution, user: Staff) {
  const ownPatients = inpatients.filter(({ doctor }) => doctor === user)
  const ward = user.wards[0] ?? inpatients[0].department
  return (ownPatients.length ? ownPatients : inpatients.filter(({ department }) => department === ward))
    .flatMap(writingsOn)
    .filter(({ time }) => time < began)
    .sort((a, b) => +b.time - +a.time)
    .slice(0, WAITING + SIGNED)
    .map(({ patient, title, time, text, noteId }, position): SignatureItem => {
      const signer = position < WAITING ? undefined : user
      return {
        ID: position + 1,
        QianMingTS: `${patient.bed}床 ${patient.name} ${title}`,
        QianMingLX: noteId ? 1 : 2,
        QianMingLXMC: noteId ? '病程记录' : '知情文书',
        QianMingZT: signer ? 2 : 1,
        QianMingRLX: 1,
        TongBuSJ: serverDate(time),
        TongBuRXM: patient.resident.name,
        TuiSongSJ: serverDate(time),
        QianMingSJ: signer ? serverDate(new Date(Math.min(+addDays(time, 0.05), +began))) : null,
        QianMingRXM: signer?.name ?? null,
        QianMingRID: user.number,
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

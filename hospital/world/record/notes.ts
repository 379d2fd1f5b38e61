import { addDays, minuteText } from '../../dates'
import { memoize } from '../../memoize'
import { html, createTable } from '../../outsidePage'
import type { Patient } from '../patient'
import { vitalSignAt } from './signs'
import { entryIdOf } from './stay'

export interface Note {
  id: string
  title: string
  /** Progress note, case record or operation record. */
  kind: 'BCJL' | 'BLJL' | 'SSJL'
  time: Date
  paragraphs: [heading: string, text: string][]
}

/** All notes of a stay, also those still to come. */
export const notesOf = memoize((patient: Patient): Note[] => {
  const { admittedAt, dischargedAt, hasDied, complaint, allergy, operation, progressNotes, doctor } = patient
  const [illness, ...otherIllnesses] = patient.problems.map(problem => problem.illness)
  const diagnoses = [illness, ...otherIllnesses].map((name, index) => `${index + 1}.${name}`).join(' ')
  const createNote = (title: string, kind: Note['kind'], time: Date, ...paragraphs: Note['paragraphs']) => ({
    title,
    kind,
    time,
    paragraphs
  })
  const notes = [
    createNote(
      '入院记录',
      'BLJL',
      addDays(admittedAt, 0.03),
      ['主诉', `${complaint || illness}。`],
      ['既往史', otherIllnesses.length ? `有${otherIllnesses.join('、')}病史。` : '既往体健。'],
      ['过敏史', allergy ? `${allergy}过敏。` : '否认药物及食物过敏史。'],
      ['查体', examinationText(patient, admittedAt)],
      ['初步诊断', diagnoses]
    ),
    ...progressNotes.map(({ date, text }, index) =>
      createNote(
        ['首次病程记录', hasDied ? '抢救记录' : `${doctor.name}主治医师查房记录`][index] ?? '日常病程记录',
        'BCJL',
        date,
        ['病情', text],
        ['查体', examinationText(patient, date)],
        ['诊断', diagnoses]
      )
    ),
    operation &&
      createNote(
        '手术记录',
        'SSJL',
        addDays(operation.date, 0.12),
        ['手术名称', operation.name],
        ['经过', '核对患者及手术部位无误，手术顺利，生命体征平稳，术毕返回病房。']
      ),
    dischargedAt &&
      createNote(
        hasDied ? '死亡记录' : '出院记录',
        'BLJL',
        dischargedAt,
        [hasDied ? '死亡诊断' : '出院诊断', diagnoses],
        ['诊疗经过', progressNotes.map(progressNote => progressNote.text).join('')]
      )
  ]
  return notes.flatMap((entry, index) => (entry ? { ...entry, id: entryIdOf(patient, index + 1) } : []))
})

function examinationText(patient: Patient, time: Date) {
  const [temperature, pulse, breathing, systolic, diastolic] = (
    ['temperature', 'pulse', 'breathing', 'systolic', 'diastolic'] as const
  ).map(name => vitalSignAt(patient, name, time))
  return `体温${temperature}℃，脉搏${pulse}次/分，呼吸${breathing}次/分${patient.isNewborn ? '' : `，血压${systolic}/${diastolic}mmHg`}。`
}

export const noteMarkup = ({ title, time, paragraphs }: Note, patient: Patient) =>
  html`<h3 style="text-align: center">${title}</h3>
    ${createTable(
      ['姓名', '性别', '年龄', '床号', '住院号'],
      [[patient.name, patient.sex, patient.age, patient.bed, patient.recordNumber]]
    )}
    <p>${minuteText(time)}</p>
    ${paragraphs.map(([heading, text]) => html`<p><b>${heading}：</b>${text}</p>`)}
    <p style="text-align: right">医师签名：${patient.resident.name}</p>`.text.replace(/\n */g, '')

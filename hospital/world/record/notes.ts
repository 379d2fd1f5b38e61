import { addDays, minuteText } from '../../dates'
import { oncePer } from '../../oncePer'
import { html, tableOf } from '../../outsidePage'
import type { Inpatient } from '../inpatient'
import { signAt } from './signs'
import { entryId } from './stay'

export interface Note {
  id: string
  title: string
  /** Progress note or case record. */
  kind: 'BCJL' | 'BLJL'
  time: Date
  paragraphs: [heading: string, text: string][]
}

/** All notes of a stay, also those still to come. */
export const notesOf = oncePer((patient: Inpatient): Note[] => {
  const { admitted, discharged, hasDied, complaint, allergy, operation, course, doctor } = patient
  const [illness, ...others] = patient.problems.map(problem => problem.illness)
  const diagnoses = [illness, ...others].map((name, index) => `${index + 1}.${name}`).join(' ')
  const note = (title: string, kind: Note['kind'], time: Date, ...paragraphs: Note['paragraphs']) => ({
    title,
    kind,
    time,
    paragraphs
  })
  const notes = [
    note(
      '入院记录',
      'BLJL',
      addDays(admitted, 0.03),
      ['主诉', `${complaint || illness}。`],
      ['既往史', others.length ? `有${others.join('、')}病史。` : '既往体健。'],
      ['过敏史', allergy ? `${allergy}过敏。` : '否认药物及食物过敏史。'],
      ['查体', examination(patient, admitted)],
      ['初步诊断', diagnoses]
    ),
    ...course.map(({ date, text }, index) =>
      note(
        ['首次病程记录', hasDied ? '抢救记录' : `${doctor.name}主治医师查房记录`][index] ?? '日常病程记录',
        'BCJL',
        date,
        ['病情', text],
        ['查体', examination(patient, date)],
        ['诊断', diagnoses]
      )
    ),
    operation &&
      note(
        '手术记录',
        'BLJL',
        addDays(operation.date, 0.12),
        ['手术名称', operation.name],
        ['经过', '核对患者及手术部位无误，手术顺利，生命体征平稳，术毕返回病房。']
      ),
    discharged &&
      note(
        hasDied ? '死亡记录' : '出院记录',
        'BLJL',
        discharged,
        [hasDied ? '死亡诊断' : '出院诊断', diagnoses],
        ['诊疗经过', course.map(one => one.text).join('')]
      )
  ]
  return notes.flatMap((one, index) => (one ? { ...one, id: entryId(patient, index + 1) } : []))
})

function examination(patient: Inpatient, time: Date) {
  const [t, p, r, high, low] = (['temperature', 'pulse', 'breathing', 'systolic', 'diastolic'] as const).map(
    name => signAt(patient, name, time)
  )
  return `体温${t}℃，脉搏${p}次/分，呼吸${r}次/分${patient.isNewborn ? '' : `，血压${high}/${low}mmHg`}。`
}

export const noteMarkup = ({ title, time, paragraphs }: Note, patient: Inpatient) =>
  html`<h3 style="text-align: center">${title}</h3>
    ${tableOf(
      ['姓名', '性别', '年龄', '床号', '住院号'],
      [[patient.name, patient.sex, patient.age, patient.bed, patient.recordNumber]]
    )}
    <p>${minuteText(time)}</p>
    ${paragraphs.map(([heading, text]) => html`<p><b>${heading}：</b>${text}</p>`)}
    <p style="text-align: right">医师签名：${patient.resident.name}</p>`.text.replace(/\n */g, '')

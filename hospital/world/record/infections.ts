import { addDays } from '../../dates'
import { memoize } from '../../memoize'
import { Random } from '../../random'
import type { Patient } from '../patient'

/** What the infection-control office knows of an infection that may have been caught in the hospital. */
export interface InfectionEntry {
  state: '疑似' | '确认' | '干预' | '排除'
  enteredAt: Date
  bodyPart: string
  symptoms: string
  /** Resistant germs, '' for none. */
  germ: string
  /** Whether the ward has confirmed the infection; undefined until the ward has decided. */
  isConfirmed?: boolean
  officeMessage: string
}

const sampleInfections = [
  ['下呼吸道', '发热，肺部新发湿啰音', '耐碳青霉烯肺炎克雷伯菌'],
  ['泌尿道', '尿频尿痛，尿白细胞3+', '产ESBL大肠埃希菌'],
  ['手术部位', '切口红肿渗液', ''],
  ['血流', '寒战高热，双瓶血培养报阳', '耐甲氧西林金黄色葡萄球菌'],
  ['胃肠道', '水样便，每日6次以上', '']
]

/** One infection has an entry for each state up to now, the newest first. */
export const infectionEntriesOf = (patient: Patient, now: Date) =>
  allInfectionEntriesOf(patient).filter(({ enteredAt }) => enteredAt <= now)

const allInfectionEntriesOf = memoize((patient: Patient): InfectionEntry[] => {
  const random = new Random(`infection ${patient.empi}`)
  if (patient.isNewborn || !random.chance(0.12)) return []
  const [bodyPart, symptoms, germ] = random.pick(sampleInfections)
  const [suspectedAt, decidedAt] = [addDays(patient.admittedAt, 2.2), addDays(patient.admittedAt, 3.1)]
  const suspicionEntry: InfectionEntry = {
    state: '疑似',
    enteredAt: suspectedAt,
    bodyPart,
    symptoms,
    germ,
    officeMessage: ''
  }
  const state = random.pick(['疑似', '确认', '干预', '排除'] as const)
  if (state === '疑似') return [suspicionEntry]
  const isConfirmed = state !== '排除'
  const officeMessage =
    state === '干预' ? `${bodyPart}感染请落实接触隔离，单间或同病种安置，加强手卫生，48小时后复查培养。` : ''
  return [
    { ...suspicionEntry, state, enteredAt: decidedAt, isConfirmed, officeMessage },
    { ...suspicionEntry, isConfirmed }
  ]
})

import { addDays } from '../../dates'
import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import type { Inpatient } from '../inpatient'

/** What the infection-control office knows of an infection that may have been caught in the hospital. */
export interface Infection {
  state: '疑似' | '确认' | '干预' | '排除'
  found: Date
  part: string
  signs: string
  /** Resistant germs, '' for none. */
  germ: string
  /** Whether the ward has confirmed the infection; undefined until the ward has decided. */
  isInfection?: boolean
  message: string
}

const kinds = [
  ['下呼吸道', '发热，肺部新发湿啰音', '耐碳青霉烯肺炎克雷伯菌'],
  ['泌尿道', '尿频尿痛，尿白细胞3+', '产ESBL大肠埃希菌'],
  ['手术部位', '切口红肿渗液', ''],
  ['血流', '寒战高热，双瓶血培养报阳', '耐甲氧西林金黄色葡萄球菌'],
  ['胃肠道', '水样便，每日6次以上', '']
]

/** The infections known by now, the newest first. */
export const infectionsOf = (patient: Inpatient, now: Date) =>
  infections(patient).filter(({ found }) => found <= now)

const infections = oncePer((patient: Inpatient): Infection[] => {
  const random = new Random(`infection ${patient.empi}`)
  if (patient.isNewborn || !random.chance(0.12)) return []
  const [part, signs, germ] = random.pick(kinds)
  const [suspected, decided] = [addDays(patient.admitted, 2.2), addDays(patient.admitted, 3.1)]
  const first: Infection = { state: '疑似', found: suspected, part, signs, germ, message: '' }
  const state = random.pick(['疑似', '确认', '干预', '排除'] as const)
  if (state === '疑似') return [first]
  const isInfection = state !== '排除'
  const message =
    state === '干预' ? `${part}感染请落实接触隔离，单间或同病种安置，加强手卫生，48小时后复查培养。` : ''
  return [
    { ...first, state, found: decided, isInfection, message },
    { ...first, isInfection }
  ]
})

import { addDays } from '../../dates'
import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import { labItems, labPanels, type LabItem, type LabItemName, type LabPanelName } from '../data/labItems'
import { illnessNamed, type LabCourse } from '../illness'
import type { Inpatient, Problem } from '../inpatient'
import { DAY } from './stay'

export interface LabReport {
  /** Number of the sample, by which the report is found. */
  number: string
  name: LabPanelName
  sample: string
  requested: Date
  received: Date
  /** The report is from before this stay. */
  isHistoric: boolean
  remark: string
}

export interface LabResult {
  /** Id of the item, the same in every report. */
  id: string
  name: LabItemName
  text: string
  unit: string
  /** Bounds of the range, with as many decimals as the results; '' without a range. */
  low: string
  high: string
  flag: 'high' | 'low' | ''
  /** The laboratory calls the ward at once. */
  isCritical: boolean
}

const items = Object.keys(labItems) as LabItemName[]
const panels = Object.keys(labPanels) as LabPanelName[]

/** All reports, the newest first: from up to two years before the admission to 40 days after it, even in the future. */
const reportsOf = oncePer((patient: Inpatient) => {
  const reports = panels.flatMap(panel =>
    samplingDays(patient, panel).map(day => reportOn(patient, panel, day))
  )
  return reports.sort((a, b) => b.received.getTime() - a.received.getTime())
})

export const labReports = (patient: Inpatient, now: Date) =>
  reportsOf(patient).filter(({ received }) => received <= (patient.discharged ?? now))

export const labReport = (patient: Inpatient, number: string) =>
  reportsOf(patient).find(report => report.number === number)

function reportOn(patient: Inpatient, name: LabPanelName, day: number): LabReport {
  const { sample, hours } = labPanels[name]
  const number = `${patient.id}${String(panels.indexOf(name)).padStart(2, '0')}${String(day + 800).padStart(3, '0')}`
  const random = new Random(`sample ${patient.empi} ${number}`)
  // On the first day, results of a patient in danger come five times as fast, the first within about half an hour.
  const pace = !day && patient.condition === '病危' ? 0.2 : 1
  // Blood is drawn before breakfast, on the first day at once.
  const requested = addDays(patient.admitted, day || 0.03 * pace)
  if (day) requested.setHours(6, random.whole(0, 50), random.whole(0, 59))
  return {
    number,
    name,
    sample,
    requested,
    received: addDays(requested, (pace * (hours + random.between(0.3, 1))) / 24),
    isHistoric: day < 0,
    remark: random.chance(0.03) ? '标本轻度溶血' : ''
  }
}

const onAdmission: LabPanelName[] = ['血常规', '尿常规', '肝功能', '肾功能', '电解质', '凝血功能', '血糖测定']
const once: LabPanelName[] = ['输血前检查', '血型鉴定']

/** Days on which a panel is done, counted from the admission. A panel that shows an illness is repeated. */
function samplingDays(patient: Inpatient, panel: LabPanelName): number[] {
  const isWatched = (problem: Problem) =>
    labPanels[panel].items.some(item => illnessNamed(problem.illness).labs?.[item] !== undefined)
  const watched = patient.problems.filter(isWatched)
  if (!watched.length) {
    const isUsual = [...onAdmission, ...once].includes(panel) && !patient.isNewborn
    return isUsual ? [0] : []
  }
  const every = Math.max([1, 2, 3, 4][patient.care], labPanels[panel].days ?? 0)
  const inStay = Array.from({ length: Math.ceil(40 / every) }, (_, index) => index * every)
  return [...checkUps(patient, watched), ...(once.includes(panel) ? [0] : inStay)]
}

/** Patients with a chronic illness come to the clinic every three months. */
function checkUps({ admitted }: Inpatient, problems: Problem[]) {
  const since = Math.min(...problems.map(problem => problem.since.getTime()))
  const days = Math.min((admitted.getTime() - since) / DAY, 730)
  return Array.from({ length: Math.floor(days / 91) }, (_, index) => -91 * (index + 1))
}

export const labResults = (patient: Inpatient, report: LabReport): LabResult[] =>
  labPanels[report.name].items.map(item => labResult(patient, item, report))

function labResult(patient: Inpatient, name: LabItemName, report: LabReport): LabResult {
  const { unit = '', critical: [least, most] = [-Infinity, Infinity], limit = 0 }: LabItem = labItems[name]
  const id = String(1001 + items.indexOf(name))
  const range = rangeFor(patient, name)
  if (!range) {
    const text = patient.labs[name] ?? findings(patient, name, report)[0] ?? usualText(patient, name)
    return { id, name, text: String(text), unit, low: '', high: '', flag: '', isCritical: false }
  }
  const [low, high] = range
  const value = measure(patient, name, report)
  const shown = value.toFixed(low.split('.')[1]?.length ?? 0)
  return {
    id,
    name,
    text: value < limit ? `<${limit}` : shown,
    unit,
    low,
    high,
    flag: Number(shown) > Number(high) ? 'high' : Number(shown) < Number(low) ? 'low' : '',
    isCritical: value < least || value > most
  }
}

function rangeFor({ sex }: Inpatient, name: LabItemName) {
  const { range, women }: LabItem = labItems[name]
  return ((sex === '女' && women) || range)?.split('-')
}

/** Blood groups differ from person to person. */
const usualText = ({ empi }: Inpatient, name: LabItemName) =>
  name === 'ABO血型' ? new Random(`blood ${empi}`).pick(['O型', 'A型', 'B型', 'AB型']) : labItems[name].normal

function measure(patient: Inpatient, name: LabItemName, report: LabReport): number {
  const { follows }: LabItem = labItems[name]
  if (follows) return follows[1](measure(patient, follows[0] as LabItemName, report))
  const [low, high] = rangeFor(patient, name)!.map(Number)
  const [middle, width] = [(low + high) / 2, high - low]
  const random = new Random(`${name} ${patient.empi} ${report.number}`)
  const away = (value: number) => Math.abs(value - middle)
  const [worst] = (findings(patient, name, report) as number[]).sort((a, b) => away(b) - away(a))
  if (worst !== undefined) return worst + Math.min(worst, away(worst)) * random.between(-0.06, 0.06)
  const personal = new Random(`${name} ${patient.empi}`).between(-0.2, 0.2)
  return middle + width * (personal + random.between(-0.12, 0.12))
}

/** An item's values at the time of the report, one for each illness that changes it. */
function findings({ problems, admitted }: Inpatient, name: LabItemName, { requested }: LabReport) {
  return problems
    .filter(({ since }) => since <= requested)
    .map(({ illness }) => illnessNamed(illness).labs?.[name])
    .filter(course => course !== undefined)
    .map(course => valueOn(course, (requested.getTime() - admitted.getTime()) / DAY))
}

/** The value `day` days after the admission, when treatment begins. */
function valueOn(course: LabCourse, day: number) {
  if (!Array.isArray(course)) return course
  const [first, later, days] = course
  const effect = 1 - (1 - Math.min(Math.max(day / days, 0), 1)) ** 2
  return typeof first === 'number' ? first + ((later as number) - first) * effect : effect < 1 ? first : later
}

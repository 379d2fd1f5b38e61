import { addDays } from '../../dates'
import { memoize } from '../../memoize'
import { Random } from '../../random'
import { labItems, labPanels, type LabItem, type LabItemName, type LabPanelName } from '../data/labItems'
import { illnessNamed, type LabCourse } from '../illness'
import type { Patient, Problem } from '../patient'
import { DAY_IN_MS } from './stay'

export interface LabReport {
  /** Number of the sample, by which the report is found. */
  sampleNumber: string
  name: LabPanelName
  specimenName: string
  requestedAt: Date
  reportedAt: Date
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

const itemNames = Object.keys(labItems) as LabItemName[]
const panelNames = Object.keys(labPanels) as LabPanelName[]

/** All reports, the newest first: from up to two years before the admission to 40 days after it, even in the future. */
const allReportsOf = memoize((patient: Patient) => {
  const reports = panelNames.flatMap(panel =>
    samplingDaysOf(patient, panel).map(day => createReport(patient, panel, day))
  )
  return reports.sort((a, b) => b.reportedAt.getTime() - a.reportedAt.getTime())
})

export const labReportsOf = (patient: Patient, now: Date) =>
  allReportsOf(patient).filter(({ reportedAt }) => reportedAt <= (patient.dischargedAt ?? now))

export const findLabReport = (patient: Patient, sampleNumber: string) =>
  allReportsOf(patient).find(report => report.sampleNumber === sampleNumber)

function createReport(patient: Patient, name: LabPanelName, dayOfStay: number): LabReport {
  const { specimenName, turnaroundHours } = labPanels[name]
  const sampleNumber = `${patient.id}${String(panelNames.indexOf(name)).padStart(2, '0')}${String(dayOfStay + 800).padStart(3, '0')}`
  const random = new Random(`sample ${patient.empi} ${sampleNumber}`)
  // On the first day, results of a patient in danger come five times as fast, the first within about half an hour.
  const delayFactor = !dayOfStay && patient.condition === '病危' ? 0.2 : 1
  // Blood is drawn before breakfast, on the first day at once.
  const requestedAt = addDays(patient.admittedAt, dayOfStay || 0.03 * delayFactor)
  if (dayOfStay) requestedAt.setHours(6, random.integer(0, 50), random.integer(0, 59))
  return {
    sampleNumber,
    name,
    specimenName,
    requestedAt,
    reportedAt: addDays(requestedAt, (delayFactor * (turnaroundHours + random.between(0.3, 1))) / 24),
    isHistoric: dayOfStay < 0,
    remark: random.chance(0.03) ? '标本轻度溶血' : ''
  }
}

const admissionPanels: LabPanelName[] = [
  '血常规',
  '尿常规',
  '肝功能',
  '肾功能',
  '电解质',
  '凝血功能',
  '血糖测定'
]
const oneTimePanels: LabPanelName[] = ['输血前检查', '血型鉴定']

/** Days on which a panel is done, counted from the admission. A panel that shows an illness is repeated. */
function samplingDaysOf(patient: Patient, panel: LabPanelName): number[] {
  const isShownByPanel = (problem: Problem) =>
    labPanels[panel].items.some(item => illnessNamed(problem.illness).labs?.[item] !== undefined)
  const detectableProblems = patient.problems.filter(isShownByPanel)
  if (!detectableProblems.length) {
    const isUsual = [...admissionPanels, ...oneTimePanels].includes(panel) && !patient.isNewborn
    return isUsual ? [0] : []
  }
  const intervalDays = Math.max([1, 2, 3, 4][patient.careLevel], labPanels[panel].daysBetweenTests ?? 0)
  const daysInStay = Array.from({ length: Math.ceil(40 / intervalDays) }, (_, index) => index * intervalDays)
  return [
    ...checkUpDaysOf(patient, detectableProblems),
    ...(oneTimePanels.includes(panel) ? [0] : daysInStay)
  ]
}

/** Patients with a chronic illness come to the clinic every three months. */
function checkUpDaysOf({ admittedAt }: Patient, problems: Problem[]) {
  const earliestOnset = Math.min(...problems.map(problem => problem.onset.getTime()))
  const daysSinceOnset = Math.min((admittedAt.getTime() - earliestOnset) / DAY_IN_MS, 730)
  return Array.from({ length: Math.floor(daysSinceOnset / 91) }, (_, index) => -91 * (index + 1))
}

export const labResultsOf = (patient: Patient, report: LabReport): LabResult[] =>
  labPanels[report.name].items.map(item => toLabResult(patient, item, report))

function toLabResult(patient: Patient, name: LabItemName, report: LabReport): LabResult {
  const {
    unit = '',
    critical: [criticalLow, criticalHigh] = [-Infinity, Infinity],
    limit: detectionLimit = 0
  }: LabItem = labItems[name]
  const id = String(1001 + itemNames.indexOf(name))
  const range = rangeFor(patient, name)
  if (!range) {
    const text = patient.labs[name] ?? illnessValuesOf(patient, name, report)[0] ?? usualTextOf(patient, name)
    return { id, name, text: String(text), unit, low: '', high: '', flag: '', isCritical: false }
  }
  const [low, high] = range
  const value = measureItem(patient, name, report)
  const valueText = value.toFixed(low.split('.')[1]?.length ?? 0)
  return {
    id,
    name,
    text: value < detectionLimit ? `<${detectionLimit}` : valueText,
    unit,
    low,
    high,
    flag: Number(valueText) > Number(high) ? 'high' : Number(valueText) < Number(low) ? 'low' : '',
    isCritical: value < criticalLow || value > criticalHigh
  }
}

function rangeFor({ sex }: Patient, name: LabItemName) {
  const { range, women: womenRange }: LabItem = labItems[name]
  return ((sex === '女' && womenRange) || range)?.split('-')
}

/** Blood groups differ from person to person. */
const usualTextOf = ({ empi }: Patient, name: LabItemName) =>
  name === 'ABO血型' ? new Random(`blood ${empi}`).pick(['O型', 'A型', 'B型', 'AB型']) : labItems[name].normal

function measureItem(patient: Patient, name: LabItemName, report: LabReport): number {
  const { follows: derivation }: LabItem = labItems[name]
  if (derivation) return derivation[1](measureItem(patient, derivation[0] as LabItemName, report))
  const [low, high] = rangeFor(patient, name)!.map(Number)
  const [rangeMiddle, rangeWidth] = [(low + high) / 2, high - low]
  const random = new Random(`${name} ${patient.empi} ${report.sampleNumber}`)
  const distanceToMiddle = (value: number) => Math.abs(value - rangeMiddle)
  const [worstValue] = (illnessValuesOf(patient, name, report) as number[]).sort(
    (a, b) => distanceToMiddle(b) - distanceToMiddle(a)
  )
  if (worstValue !== undefined)
    return worstValue + Math.min(worstValue, distanceToMiddle(worstValue)) * random.between(-0.06, 0.06)
  const personalOffset = new Random(`${name} ${patient.empi}`).between(-0.2, 0.2)
  return rangeMiddle + rangeWidth * (personalOffset + random.between(-0.12, 0.12))
}

/** An item's values at the time of the report, one for each illness that changes it. */
function illnessValuesOf({ problems, admittedAt }: Patient, name: LabItemName, { requestedAt }: LabReport) {
  return problems
    .filter(({ onset }) => onset <= requestedAt)
    .map(({ illness }) => illnessNamed(illness).labs?.[name])
    .filter(course => course !== undefined)
    .map(course => valueOnDay(course, (requestedAt.getTime() - admittedAt.getTime()) / DAY_IN_MS))
}

/** The value `dayOfStay` days after the admission, when treatment begins. */
function valueOnDay(course: LabCourse, dayOfStay: number) {
  if (!Array.isArray(course)) return course
  const [firstValue, laterValue, treatmentDays] = course
  const treatmentEffect = 1 - (1 - Math.min(Math.max(dayOfStay / treatmentDays, 0), 1)) ** 2
  return typeof firstValue === 'number'
    ? firstValue + ((laterValue as number) - firstValue) * treatmentEffect
    : treatmentEffect < 1
      ? firstValue
      : laterValue
}

import type { AntibioticRequest } from '../../../src/script/rows/antibiotics'
import { addDays, atHour, serverDate, timeText } from '../../dates'
import { memoizePair } from '../../memoize'
import { Random } from '../../random'
import type { Patient } from '../patient'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { refusalReasons, treatments, type AntibioticTreatment } from './data/treatments'

export interface ApprovalDecision {
  isPassed: boolean
  approver: Staff
  time: Date
  opinion: string
}

export interface AntibioticApprovalRequest {
  id: string
  patient: Patient
  treatment: AntibioticTreatment
  time: Date
  /** The level on which the approver decides. */
  approvalLevel: 0 | 1
  decisions: (ApprovalDecision | undefined)[]
}

export const hasTwoApprovalLevels = ({ id }: Institution) => id === '6012'

/** Sample requests: their age in days, and whether the approver has passed them. */
const sampleRequests: [days: number, isPassed?: boolean][] = [
  [0],
  [0],
  [0],
  [0],
  [1, true],
  [1],
  [3, false],
  [3, true]
]

/** The requests that a person is to decide on, the newest first. */
export const antibioticRequestsFor = memoizePair((institution: Institution, approver: Staff) => {
  const { worldStart, staff } = institution
  const departments = approver.visibleDepartments.slice(0, 2)
  const patients = institution.inpatients.filter(
    ({ department, admittedAt, birth }) =>
      departments.includes(department) &&
      admittedAt < addDays(worldStart, -5) &&
      birth < addDays(worldStart, -18 * 365)
  )
  const pharmacist = staff.find(({ department }) => department.name === '药学部')!

  return sampleRequests
    .slice(0, patients.length)
    .map(([daysAgo, isPassed], index): AntibioticApprovalRequest => {
      const patient =
        patients[Math.floor((index * patients.length) / Math.min(sampleRequests.length, patients.length))]
      const treatment = treatments[index % treatments.length]
      const day = addDays(worldStart, -daysAgo)
      const time = new Date(Math.max(atHour(day, 0).getTime(), day.getTime() - (index + 1) * 1_500_000))
      const createDecision = (person: Staff, isPassed: boolean): ApprovalDecision => ({
        approver: person,
        isPassed,
        time: new Date(Math.min(worldStart.getTime(), time.getTime() + 900_000)),
        opinion: isPassed ? '同意使用，72小时后评估疗效。' : refusalReasons[2]
      })
      const departmentHead = staff.find(
        ({ department, post }) => department === patient.department && post === '科主任'
      )!
      const level = hasTwoApprovalLevels(institution) && index % 4 > 1 ? 1 : 0
      const decisions = level
        ? [createDecision(treatment.isHighestClass ? pharmacist : departmentHead, true)]
        : []
      if (isPassed !== undefined) decisions[level] = createDecision(approver, isPassed)
      return {
        id: `${approver.staffNumber}${index + 1}`,
        patient,
        treatment,
        time,
        approvalLevel: level,
        decisions
      }
    })
})

const decisionCodeOf = (decision?: ApprovalDecision) => (decision ? (decision.isPassed ? '1' : '2') : '0')

export function toRequestRow(
  request: AntibioticApprovalRequest,
  institution: Institution
): AntibioticRequest {
  const { patient, treatment } = request
  const [firstDecision] = request.decisions
  const row = {
    ShenQingDID: request.id,
    YaoPinID: String(2301 + treatments.indexOf(treatment)),
    YaoWuMC: treatment.drug,
    BingRenXM: patient.name,
    XingBie: patient.sex,
    NianLing: patient.age,
    BingRenNL: patient.age,
    BingAnHao: patient.recordNumber,
    KeShiID: patient.department.id,
    KeShiMC: patient.department.name,
    BingRenCH: patient.bed,
    BingRenZYID: patient.id,
    LinChuangZD: `${patient.problems[0].illness}，${treatment.infection}`,
    JiLiang: treatment.dose,
    YongFa: `静脉滴注 ${treatment.frequency}`,
    ShenQingLY: treatment.reason,
    ShenQingRen: patient.resident.staffNumber,
    ShenQingRXM: patient.resident.name,
    ShenQingRQ: timeText(request.time),
    ShenPiZT: decisionCodeOf(firstDecision),
    HuiZhenJY: firstDecision?.opinion ?? null,
    HuiZhenRen: firstDecision?.approver.name ?? null,
    HuiZhenRQ: firstDecision ? serverDate(firstDecision.time) : null
  }
  if (hasTwoApprovalLevels(institution)) return { ...row, ...secondLevelFieldsOf(request) }
  const BingQingMS = `因“${patient.complaint}”入院，住院期间出现发热，考虑${treatment.infection}。`
  if (institution.id !== '0004') return { ...row, BingQingMS, LiaoCheng: `${treatment.treatmentDays}天` }
  const { frequency: GeiYaoPC, treatmentDays: GeiYaoTS } = treatment
  return { ...row, BingQingMS, YongYaoMD: '治疗', YongFa: '静脉滴注', GeiYaoPC, GeiYaoTS }
}

function secondLevelFieldsOf({
  id,
  treatment,
  approvalLevel: level,
  decisions: [firstDecision, secondDecision]
}: AntibioticApprovalRequest) {
  const random = new Random(`antibiotic ${id}`)
  const commonFields = {
    ShenPiZT: decisionCodeOf(firstDecision) + decisionCodeOf(secondDecision),
    GuiGe: treatment.packSize,
    ZhuanJiaRen: secondDecision?.approver.name ?? null,
    ZhuanJiaRQ: secondDecision ? serverDate(secondDecision.time) : null,
    ZhuanJiaJY: secondDecision?.opinion ?? null
  }
  if (!treatment.isHighestClass)
    return { ...commonFields, ShenQingLX: 0, ZhuanJiaBZ: [3, 4][level], YueJiLY: treatment.reason }
  return {
    ...commonFields,
    ShenQingLX: 1,
    ZhuanJiaBZ: [2, 1][level],
    YongYaoXZ: 1,
    GanRanBW: treatment.infectionSite,
    ZhiBingJunMC: treatment.germ,
    TiWen: random.between(38.4, 39.6).toFixed(1),
    BaiXiBao: random.between(12, 19).toFixed(1),
    ZhongXingLi: random.between(82, 93).toFixed(1),
    JiangGaiSY: random.between(1.2, 9).toFixed(2),
    FanYinDB: random.between(60, 180).toFixed(1)
  }
}

import type { AntibioticRequest } from '../../../src/script/rows/antibiotics'
import { addDays, atHour, serverDate, timeText } from '../../dates'
import { oncePerPair } from '../../oncePer'
import { Random } from '../../random'
import type { Inpatient } from '../inpatient'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { refusalReasons, treatments, type Treatment } from './data/treatments'

export interface Decision {
  isPassed: boolean
  by: Staff
  time: Date
  opinion: string
}

export interface Request {
  id: string
  patient: Inpatient
  treatment: Treatment
  time: Date
  /** The level on which the approver decides. */
  level: 0 | 1
  decisions: (Decision | undefined)[]
}

export const hasTwoLevels = ({ id }: Institution) => id === '6012'

/** Sample requests: their age in days, and whether the approver has passed them. */
const history: [days: number, isPassed?: boolean][] = [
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
export const requestsFor = oncePerPair((institution: Institution, approver: Staff) => {
  const { began, staff } = institution
  const wards = approver.wards.slice(0, 2)
  const patients = institution.inpatients.filter(
    ({ department, admitted, birth }) =>
      wards.includes(department) && admitted < addDays(began, -5) && birth < addDays(began, -18 * 365)
  )
  const pharmacist = staff.find(({ department }) => department.name === '药学部')!

  return history.slice(0, patients.length).map(([days, isPassed], index): Request => {
    const patient =
      patients[Math.floor((index * patients.length) / Math.min(history.length, patients.length))]
    const treatment = treatments[index % treatments.length]
    const day = addDays(began, -days)
    const time = new Date(Math.max(atHour(day, 0).getTime(), day.getTime() - (index + 1) * 1_500_000))
    const decided = (by: Staff, isPassed: boolean): Decision => ({
      by,
      isPassed,
      time: new Date(Math.min(began.getTime(), time.getTime() + 900_000)),
      opinion: isPassed ? '同意使用，72小时后评估疗效。' : refusalReasons[2]
    })
    const head = staff.find(({ department, post }) => department === patient.department && post === '科主任')!
    const level = hasTwoLevels(institution) && index % 4 > 1 ? 1 : 0
    const decisions = level ? [decided(treatment.isSpecial ? pharmacist : head, true)] : []
    if (isPassed !== undefined) decisions[level] = decided(approver, isPassed)
    return { id: `${approver.number}${index + 1}`, patient, treatment, time, level, decisions }
  })
})

const stateOf = (decision?: Decision) => (decision ? (decision.isPassed ? '1' : '2') : '0')

export function requestRow(request: Request, institution: Institution): AntibioticRequest {
  const { patient, treatment } = request
  const [first] = request.decisions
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
    ShenQingRen: patient.resident.number,
    ShenQingRXM: patient.resident.name,
    ShenQingRQ: timeText(request.time),
    ShenPiZT: stateOf(first),
    HuiZhenJY: first?.opinion ?? null,
    HuiZhenRen: first?.by.name ?? null,
    HuiZhenRQ: first ? serverDate(first.time) : null
  }
  if (hasTwoLevels(institution)) return { ...row, ...secondLevel(request) }
  const BingQingMS = `因“${patient.complaint}”入院，住院期间出现发热，考虑${treatment.infection}。`
  if (institution.id !== '0004') return { ...row, BingQingMS, LiaoCheng: `${treatment.days}天` }
  const { frequency: GeiYaoPC, days: GeiYaoTS } = treatment
  return { ...row, BingQingMS, YongYaoMD: '治疗', YongFa: '静脉滴注', GeiYaoPC, GeiYaoTS }
}

function secondLevel({ id, treatment, level, decisions: [first, second] }: Request) {
  const random = new Random(`antibiotic ${id}`)
  const both = {
    ShenPiZT: stateOf(first) + stateOf(second),
    GuiGe: treatment.size,
    ZhuanJiaRen: second?.by.name ?? null,
    ZhuanJiaRQ: second ? serverDate(second.time) : null,
    ZhuanJiaJY: second?.opinion ?? null
  }
  if (!treatment.isSpecial)
    return { ...both, ShenQingLX: 0, ZhuanJiaBZ: [3, 4][level], YueJiLY: treatment.reason }
  return {
    ...both,
    ShenQingLX: 1,
    ZhuanJiaBZ: [2, 1][level],
    YongYaoXZ: 1,
    GanRanBW: treatment.site,
    ZhiBingJunMC: treatment.germ,
    TiWen: random.between(38.4, 39.6).toFixed(1),
    BaiXiBao: random.between(12, 19).toFixed(1),
    ZhongXingLi: random.between(82, 93).toFixed(1),
    JiangGaiSY: random.between(1.2, 9).toFixed(2),
    FanYinDB: random.between(60, 180).toFixed(1)
  }
}

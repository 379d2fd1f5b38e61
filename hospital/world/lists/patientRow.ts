import type { WardPatient } from '../../../src/script/rows/ward'
import { timeText } from '../../dates'
import { Random } from '../../random'
import { glucoseWardStayIdsOf } from '../record/glucoseWard'
import { infectionEntriesOf } from '../record/infections'
import type { Patient } from '../patient'
import type { Institution } from '../institution'
import { DAY_IN_MS } from '../record/stay'
import { daysInHospital, operationStateText, personFieldsOf } from './rows'

export function toPatientRow(patient: Patient, institution: Institution, now: Date): WardPatient {
  const { department, doctor, problems, operation, isNewborn } = patient
  const stayDays = daysInHospital(patient, now)
  const [infectionEntry] = infectionEntriesOf(patient, now)
  const random = new Random(`ward row ${patient.empi}`)
  return {
    BingRenID: patient.id,
    ...personFieldsOf(patient),
    Empi: patient.empi,
    ShenFenZH: patient.identity,
    YuanQuID: String(department.campusNumber),
    KeShiID: department.id,
    KeShiMC: department.name,
    BingQuID: department.ward.id,
    BingQuMC: department.ward.name,
    ZhuZhiYS: doctor.name,
    RuYuanRQ: timeText(patient.admittedAt),
    RuYuanZD: problems[0].illness,
    // Shown from the second day on.
    ZhuYuanTS: stayDays > 1 ? `${stayDays}天` : '',
    HuLiJB: String(patient.careLevel),
    WeiZhongQK: patient.condition,
    ShouShuQK: operation ? operationStateText(operation.date, now) : '',
    YingErID: isNewborn ? patient.id : '0',
    YingErBZ: department.name === '产科' && !isNewborn ? '1' : '0',
    YuanGanBZ: infectionEntry?.state ?? '',
    VTE: thrombosisRiskOf(patient),
    CaoYao: department.name === '中医科' ? '1' : '',
    zry: random.chance(0.04) ? random.pick([1, 15]) : '',
    GanRan: infectionEntry?.state === '确认' ? '有' : '无',
    BingLiSX: random.chance(0.06) ? random.integer(1, 3) : '',
    ZhuanKeBZ: random.chance(0.05) ? 1 : 0,
    CP: operation && random.chance(0.4) ? '1' : '0',
    MDRO: infectionEntry?.germ ? '1' : '0',
    LeiBie: glucoseWardStayIdsOf(institution).has(patient.id) ? 1 : 0
  }
}

function thrombosisRiskOf({ birth, admittedAt, operation, careLevel }: Patient) {
  const age = (admittedAt.getTime() - birth.getTime()) / DAY_IN_MS / 365
  const riskFactorCount = [age > 75, !!operation, careLevel < 2].filter(Boolean).length
  return ['', '', '中危', '高危'][riskFactorCount]
}

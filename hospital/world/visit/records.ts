import type { PrescriptionItem, PrescriptionRecord, VisitDetailRow } from '../../../src/script/rows/visit'
import { timeText } from '../../dates'
import { oncePer } from '../../oncePer'
import { State, appointmentsOf } from '../clinic/appointments'
import { outpatientsOf, registrationsOf, type Outpatient } from '../clinic/outpatients'
import type { Institution } from '../institution'
import { usualOrders } from '../orders/data/prices'
import { sampleOrders } from '../orders/orders'
import type { Staff } from '../staff'
import { diagnosisNamed, drugs, packagesFor } from './catalogues'

export interface Visit {
  id: string
  patient: Outpatient
  doctor: Staff
  department: string
  time: Date
  record: VisitDetailRow
}

/** Records that the app has saved, by the id of the visit. */
export const savedRecords = oncePer((_: Institution) => new Map<string, VisitDetailRow>())

const serials = oncePer((_: Institution) => ({ last: 600000 }))
export const nextSerial = (institution: Institution) => String(++serials(institution).last)

export const newPrescription = (id: string, JieZhenUID: string, doctor: Staff): PrescriptionRecord => ({
  ChuFangID: id,
  ChuFangHM: `CF${id}`,
  YiShengJZMID: `M${id}`,
  JieZhenUID,
  KaiDanYSID: doctor.number,
  KaiDanYSXM: doctor.name,
  ChuFangJE: 0,
  ShouFeiSB: '0',
  YiShengZT: '0',
  YiShengJZMXList: []
})

/** Drugs for complaints that need no long-term treatment. */
const remedies: Record<string, string[]> = {
  急性上呼吸道感染: ['对乙酰氨基酚片', '盐酸氨溴索片'],
  湿疹: ['氯雷他定片', '糠酸莫米松乳膏'],
  慢性胃炎: ['奥美拉唑肠溶胶囊'],
  腰肌劳损: ['双氯芬酸二乙胺乳胶剂']
}

function usualLine(name: string, at: number): PrescriptionItem {
  const { row } = drugs.find(drug => drug.row.YaoPinMC === name)!
  const { GuiGe, ChanDiMC, PinYinMa, DanCiJL, JiLiangDW, GeiYaoFS, PinCi, ShiYongTS, ...same } = row
  return {
    ...same,
    ChuFangZH: at + 1,
    ShunXuHao: at + 1,
    DanJia: row.YaoPinJG,
    DanWei: row.ZuiXiaoDW,
    YaoPinGG: GuiGe,
    YaoPinCDMC: ChanDiMC,
    YiCiJL: DanCiJL,
    YiCiJLDW: JiLiangDW,
    GeiYaoFSMC: GeiYaoFS,
    PinCiMC: PinCi,
    YongYaoTS: ShiYongTS,
    ShuLiang: packagesFor(row, Number(DanCiJL), String(JiLiangDW), String(row.PinCiID), Number(ShiYongTS))
  }
}

/** The record of a visit that was over, and paid for, before this world began. */
function usualRecord(
  JieZhenUID: string,
  { complaint }: Outpatient,
  doctor: Staff,
  time: Date
): VisitDetailRow {
  const { BingQingMS, ...measured } = complaint.report
  const { ICD: ICD10, PinYinMa, ...diagnosis } = diagnosisNamed(complaint.diagnosis)
  const names = complaint.drugs?.map(([name]) => name) ?? remedies[complaint.diagnosis] ?? []
  const prescription = newPrescription(JieZhenUID, JieZhenUID, doctor)
  const { ChuFangID, ChuFangHM, YiShengJZMID } = prescription
  const lines = names.map((name, at) => ({
    ...usualLine(name, at),
    ChuFangID,
    ChuFangHM,
    YiShengJZMID,
    JieZhenUID,
    YiShengJZMXID: `${ChuFangID}${at}`
  }))
  const amount = lines.reduce((sum, line) => sum + Number(line.YaoPinJG) * Number(line.ShuLiang), 0)
  const ordered = usualOrders[complaint.diagnosis]
  const ZhuSu = complaint.drugs ? `${complaint.diagnosis}复诊配药` : String(BingQingMS).split('，')[0]
  return {
    yiShengJZS: { ...measured, JieZhenUID, YiShengJZSID: `S${JieZhenUID}`, ZhuSu },
    yiShengJZO: {
      JieZhenUID,
      YiShengJZOID: `O${JieZhenUID}`,
      XianBingShi: BingQingMS,
      TiZheng: '神志清，一般情况可。'
    },
    yiShengJZAList: [
      { ...diagnosis, ICD10, JieZhenUID, YiShengJZAID: `A${JieZhenUID}`, ZhenDuanLX: 2, ShunXuHao: 0 }
    ],
    yiShengJZP: { JieZhenUID, YiShengJZPID: `P${JieZhenUID}`, ChuLiYJ: '按时用药，不适随诊。' },
    yiShengJZMList: [
      {
        ...prescription,
        ChuFangLX: '1',
        ChuFangLXMC: '西药方',
        ChuFangLB: '1',
        ChuFangLBMC: '普通处方',
        ChuFangJE: amount.toFixed(2),
        ShouFeiSB: '1',
        YiShengJZMXList: lines
      }
    ],
    yiShengJZE: ordered ? sampleOrders(ordered, ZhuSu, { KaiDanSJ: timeText(time), ShouFeiSB: '1' }) : null
  }
}

/** All visits to this doctor's clinic that have a record, the newest first. */
export function visitsOf(institution: Institution, doctor: Staff, now: Date): Visit[] {
  const visit = (id: string, patient: Outpatient, time: Date, department = doctor.department.name): Visit => {
    const record = savedRecords(institution).get(id) ?? usualRecord(id, patient, doctor, time)
    return { id, patient, doctor, department, time, record }
  }
  return [
    ...appointmentsOf(institution, doctor, now).flatMap(({ state, visit: own, patient, department }) =>
      own && state === State.finished ? visit(own.id, patient, own.began, department.name) : []
    ),
    ...registrationsOf(institution, doctor).flatMap(({ isBooking, visitId, patient, time }) =>
      isBooking ? [] : visit(visitId, patient, time)
    ),
    ...outpatientsOf(institution).flatMap(patient =>
      patient.earlierVisit ? visit(patient.earlierVisit.id, patient, patient.earlierVisit.date) : []
    )
  ].sort((one, other) => other.time.getTime() - one.time.getTime())
}

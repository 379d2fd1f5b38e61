import type { PrescriptionItem, PrescriptionRecord, VisitDetailRow } from '../../../src/script/rows/visit'
import { timeText } from '../../dates'
import { memoize } from '../../memoize'
import { AppointmentState, appointmentsOf } from '../clinic/appointments'
import { outpatientsOf, inPersonVisitsOf, type Outpatient } from '../clinic/outpatients'
import type { Institution } from '../institution'
import { ordersByDiagnosis } from '../orders/data/prices'
import { createOrdersRecord } from '../orders/orders'
import type { Staff } from '../staff'
import { diagnosisNamed, drugs, packageCountFor } from './catalogues'

export interface RecordedVisit {
  id: string
  patient: Outpatient
  doctor: Staff
  departmentName: string
  time: Date
  record: VisitDetailRow
}

/** Records that the app has saved, by the id of the visit. */
export const savedRecordsOf = memoize((_: Institution) => new Map<string, VisitDetailRow>())

const serialCounterOf = memoize((_: Institution) => ({ last: 600000 }))
export const nextSerialNumber = (institution: Institution) => String(++serialCounterOf(institution).last)

export const createPrescription = (id: string, JieZhenUID: string, doctor: Staff): PrescriptionRecord => ({
  ChuFangID: id,
  ChuFangHM: `CF${id}`,
  YiShengJZMID: `M${id}`,
  JieZhenUID,
  KaiDanYSID: doctor.staffNumber,
  KaiDanYSXM: doctor.name,
  ChuFangJE: 0,
  ShouFeiSB: '0',
  YiShengZT: '0',
  YiShengJZMXList: []
})

/** Drugs for illnesses that need no long-term treatment. */
const drugNamesByDiagnosis: Record<string, string[]> = {
  急性上呼吸道感染: ['对乙酰氨基酚片', '盐酸氨溴索片'],
  湿疹: ['氯雷他定片', '糠酸莫米松乳膏'],
  慢性胃炎: ['奥美拉唑肠溶胶囊'],
  腰肌劳损: ['双氯芬酸二乙胺乳胶剂']
}

function toPrescriptionLine(name: string, index: number): PrescriptionItem {
  const { row } = drugs.find(drug => drug.row.YaoPinMC === name)!
  const { GuiGe, ChanDiMC, PinYinMa, DanCiJL, JiLiangDW, GeiYaoFS, PinCi, ShiYongTS, ...sharedFields } = row
  return {
    ...sharedFields,
    ChuFangZH: index + 1,
    ShunXuHao: index + 1,
    DanJia: row.YaoPinJG,
    DanWei: row.ZuiXiaoDW,
    YaoPinGG: GuiGe,
    YaoPinCDMC: ChanDiMC,
    YiCiJL: DanCiJL,
    YiCiJLDW: JiLiangDW,
    GeiYaoFSMC: GeiYaoFS,
    PinCiMC: PinCi,
    YongYaoTS: ShiYongTS,
    ShuLiang: packageCountFor(row, Number(DanCiJL), String(JiLiangDW), String(row.PinCiID), Number(ShiYongTS))
  }
}

/** The record of a visit that was over, and paid for, before this world began. */
function inventRecord(
  JieZhenUID: string,
  { outpatientCase }: Outpatient,
  doctor: Staff,
  time: Date
): VisitDetailRow {
  const { BingQingMS, ...otherReportedFields } = outpatientCase.selfReport
  const { ICD: ICD10, PinYinMa, ...diagnosis } = diagnosisNamed(outpatientCase.diagnosis)
  const drugNames =
    outpatientCase.longTermDrugs?.map(([name]) => name) ??
    drugNamesByDiagnosis[outpatientCase.diagnosis] ??
    []
  const prescription = createPrescription(JieZhenUID, JieZhenUID, doctor)
  const { ChuFangID, ChuFangHM, YiShengJZMID } = prescription
  const lines = drugNames.map((name, index) => ({
    ...toPrescriptionLine(name, index),
    ChuFangID,
    ChuFangHM,
    YiShengJZMID,
    JieZhenUID,
    YiShengJZMXID: `${ChuFangID}${index}`
  }))
  const totalPrice = lines.reduce((sum, line) => sum + Number(line.YaoPinJG) * Number(line.ShuLiang), 0)
  const orderedItemNames = ordersByDiagnosis[outpatientCase.diagnosis]
  const ZhuSu = outpatientCase.longTermDrugs
    ? `${outpatientCase.diagnosis}复诊配药`
    : String(BingQingMS).split('，')[0]
  return {
    yiShengJZS: { ...otherReportedFields, JieZhenUID, YiShengJZSID: `S${JieZhenUID}`, ZhuSu },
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
        ChuFangJE: totalPrice.toFixed(2),
        ShouFeiSB: '1',
        YiShengJZMXList: lines
      }
    ],
    yiShengJZE: orderedItemNames
      ? createOrdersRecord(orderedItemNames, ZhuSu, { KaiDanSJ: timeText(time), ShouFeiSB: '1' })
      : null
  }
}

/** All visits to this doctor's clinic that have a record, the newest first. */
export function doctorVisitsOf(institution: Institution, doctor: Staff, now: Date): RecordedVisit[] {
  const createVisit = (
    id: string,
    patient: Outpatient,
    time: Date,
    departmentName = doctor.department.name
  ): RecordedVisit => {
    const record = savedRecordsOf(institution).get(id) ?? inventRecord(id, patient, doctor, time)
    return { id, patient, doctor, departmentName, time, record }
  }
  return [
    ...appointmentsOf(institution, doctor, now).flatMap(
      ({ state, visit: clinicVisit, patient, department }) =>
        clinicVisit && state === AppointmentState.finished
          ? createVisit(clinicVisit.id, patient, clinicVisit.startedAt, department.name)
          : []
    ),
    ...inPersonVisitsOf(institution, doctor).flatMap(({ isBooking, visitId, patient, time }) =>
      isBooking ? [] : createVisit(visitId, patient, time)
    ),
    ...outpatientsOf(institution).flatMap(patient =>
      patient.earlierVisit ? createVisit(patient.earlierVisit.id, patient, patient.earlierVisit.date) : []
    )
  ].sort((one, other) => other.time.getTime() - one.time.getTime())
}

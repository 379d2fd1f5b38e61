import type { ExamFeeRow, OrdersSectionRecord } from '../../../src/script/rows/ordering'
import { addDays } from '../../dates'
import { oncePerPair } from '../../oncePer'
import { ownPatientsOf } from '../alliance/ownPatients'
import { items } from '../examBooking/catalogue'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { labNamed } from './catalogues'
import { examFees, examRow } from './exams'

/** Exams and lab tests that a doctor has ordered for a patient at one time. */
export interface PlacedOrder {
  id: string
  patient: { name: string; sex: string; age: string; identity: string; card: string }
  isInHospital: boolean
  made: Date
  record: OrdersSectionRecord
}

export const examsOf = ({ JianChaD }: OrdersSectionRecord) => (JianChaD && JianChaD.JianChaList) || []
export const itemsOf = (record: OrdersSectionRecord) => [
  ...examsOf(record),
  ...(record.JianYanDList ?? []).flatMap(order => order.JianYanList ?? [])
]

const sum = (rows: ExamFeeRow[]) =>
  rows.reduce((all, row) => all + Number(row.DanJia) * Number(row.ShuLiang), 0).toFixed(2)

/** An exam and some lab tests as the app would have ordered them. */
export function sampleOrders(
  [exam, ...tests]: string[],
  BingShiSM: string,
  more: { KaiDanSJ?: string; ShouFeiSB: string }
): OrdersSectionRecord {
  const item = items.find(({ name }) => name === exam)!
  const fees = examFees(item, true)
  const JianChaList = [{ ...examRow(item), DanJia: sum(fees), BingShiSM, ...more }]
  const JianYanList = tests.map(name => ({
    ...labNamed(name),
    ShuLiang: '1',
    ZiFuBL: '1',
    ShiFouJZ: '0',
    ...more
  }))
  return {
    JianChaD: { JianChaList, JianChaFYMXRList: fees, JiaoPianF: '1', BingShiSM, JianChaFY: sum(fees) },
    JianYanDList: [{ JianYanList, JianYanFY: sum(JianYanList) }],
    ZhiLiaoDList: []
  }
}

/** What was ordered outside a visit, the oldest first. */
export const placedOrders = oncePerPair((institution: Institution, doctor: Staff): PlacedOrder[] => {
  const patient = ownPatientsOf(institution, doctor).findLast(({ isFollowed }) => isFollowed)
  if (!patient) return []
  const record = sampleOrders(['常规心电图', '肝功能八项', '血脂四项'], '定期复查。', { ShouFeiSB: '0' })
  return [
    {
      id: `KD${doctor.number}0`,
      patient,
      isInHospital: patient.isInHospital,
      made: addDays(institution.began, -0.03),
      record
    }
  ]
})

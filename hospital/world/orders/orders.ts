import type { ExamFeeRow, OrdersSectionRecord } from '../../../src/script/rows/ordering'
import { addDays } from '../../dates'
import { memoizePair } from '../../memoize'
import { ownPatientsOf } from '../alliance/ownPatients'
import { examItems } from '../examBooking/catalogue'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { labNamed } from './catalogues'
import { examFeesOf, toExamRow } from './exams'

/** Exams and lab tests that a doctor has ordered for a patient at one time. */
export interface PlacedOrder {
  id: string
  patient: { name: string; sex: string; age: string; identity: string; cardNumber: string }
  isInHospital: boolean
  createdAt: Date
  record: OrdersSectionRecord
}

export const orderedExamsOf = ({ JianChaD }: OrdersSectionRecord) => (JianChaD && JianChaD.JianChaList) || []
export const orderedExamsAndLabsOf = (record: OrdersSectionRecord) => [
  ...orderedExamsOf(record),
  ...(record.JianYanDList ?? []).flatMap(order => order.JianYanList ?? [])
]

const sumPrices = (rows: ExamFeeRow[]) =>
  rows.reduce((total, row) => total + Number(row.DanJia) * Number(row.ShuLiang), 0).toFixed(2)

/** An exam and some lab tests as the app would have ordered them. */
export function createOrdersRecord(
  [examName, ...testNames]: string[],
  BingShiSM: string,
  extraFields: { KaiDanSJ?: string; ShouFeiSB: string }
): OrdersSectionRecord {
  const item = examItems.find(({ name }) => name === examName)!
  const fees = examFeesOf(item, true)
  const JianChaList = [{ ...toExamRow(item), DanJia: sumPrices(fees), BingShiSM, ...extraFields }]
  const JianYanList = testNames.map(name => ({
    ...labNamed(name),
    ShuLiang: '1',
    ZiFuBL: '1',
    ShiFouJZ: '0',
    ...extraFields
  }))
  return {
    JianChaD: { JianChaList, JianChaFYMXRList: fees, JiaoPianF: '1', BingShiSM, JianChaFY: sumPrices(fees) },
    JianYanDList: [{ JianYanList, JianYanFY: sumPrices(JianYanList) }],
    ZhiLiaoDList: []
  }
}

/** What was ordered outside a visit, the oldest first. */
export const placedOrdersOf = memoizePair((institution: Institution, doctor: Staff): PlacedOrder[] => {
  const patient = ownPatientsOf(institution, doctor).findLast(({ isFollowed }) => isFollowed)
  if (!patient) return []
  const record = createOrdersRecord(['常规心电图', '肝功能八项', '血脂四项'], '定期复查。', {
    ShouFeiSB: '0'
  })
  return [
    {
      id: `KD${doctor.staffNumber}0`,
      patient,
      isInHospital: patient.isInHospital,
      createdAt: addDays(institution.worldStart, -0.03),
      record
    }
  ]
})

import type { InpatientOrder } from '../../../src/script/rows/orders'
import { addDays, serverDate } from '../../dates'
import type { Patient } from '../patient'
import { labReportsOf } from './labs'
import { medications, medicationsOfIllness, type Medication } from './data/drugs'
import { examsOf } from './exams'
import { endOfRecord, entryIdOf, selectRecordedEntries } from './stay'

/** One order, or several drugs that are given together. */
interface MedicalOrder extends Partial<Medication> {
  /** Name of an order that isn't a drug. */
  name?: string
  time: Date
  stopsAt?: Date
  isRevoked?: boolean
}

function medicationsOf({ problems, allergy }: Patient): Medication[] {
  const medicationNames = problems
    .flatMap(({ illness }) => medicationsOfIllness[illness] ?? [])
    .map(name => (name === '头孢曲松' && /青霉素|头孢/.test(allergy) ? '左氧氟沙星' : name))
  return [...new Set(medicationNames)].map(name => medications[name])
}

function longTermOrdersOf(patient: Patient): MedicalOrder[] {
  const { admittedAt, department, careLevel, condition, isNewborn } = patient
  const time = addDays(admittedAt, 0.02)
  const isDiabetic = patient.problems.some(({ illness }) => illness.includes('糖尿病'))
  const nursingOrderNames = [
    `${department.name}护理常规`,
    `${['特', '一', '二', '三'][careLevel]}级护理`,
    isNewborn ? '母乳喂养' : isDiabetic ? '糖尿病饮食' : '普通饮食',
    ...(condition ? [condition] : [])
  ]
  const monitoringOrderNames = careLevel < 2 && !isNewborn ? ['心电监护', '记24小时出入量'] : []
  return [
    ...nursingOrderNames.map(name => ({ name, time })),
    ...monitoringOrderNames.map(name => ({ name, time, frequency: 'qd' })),
    ...medicationsOf(patient).map(medication => ({
      ...medication,
      time,
      stopsAt: medication.days ? addDays(time, medication.days) : undefined
    }))
  ]
}

function temporaryOrdersOf(patient: Patient, now: Date): MedicalOrder[] {
  const { admittedAt, operation, isNewborn } = patient
  const createSingleOrder = (name: string, time: Date): MedicalOrder => ({
    name,
    time,
    frequency: 'st',
    stopsAt: addDays(time, 0.02)
  })
  return [
    ...labReportsOf(patient, now).map(({ name, requestedAt }) => createSingleOrder(name, requestedAt)),
    ...examsOf(patient).map(({ name, sentAt }) => createSingleOrder(name, sentAt)),
    // The first drug is also given once right after the admission.
    ...medicationsOf(patient)
      .slice(0, 1)
      .map(medication => ({ ...medication, ...createSingleOrder('', addDays(admittedAt, 0.01)) })),
    ...(operation ? [createSingleOrder(`拟行${operation.name}`, addDays(operation.date, -0.04))] : []),
    ...(isNewborn ? [] : [{ ...createSingleOrder('大便常规', addDays(admittedAt, 0.02)), isRevoked: true }])
  ].filter(({ time }) => time >= admittedAt)
}

const neverStoppedDate = '/Date(-2209017600000+0800)/'
/** After how many minutes nurses have confirmed an order, and carried it out. */
const [MINUTES_TO_CONFIRM, MINUTES_TO_CARRY_OUT] = [10, 30]

function orderStateOf({ time, isRevoked }: MedicalOrder, isStopped: boolean, now: Date) {
  const minutes = (+now - +time) / 60_000
  if (isRevoked) return '已撤销'
  if (minutes < MINUTES_TO_CARRY_OUT) return minutes < MINUTES_TO_CONFIRM ? '未确认' : '已确认'
  return isStopped ? '已停止' : '已执行'
}

/** A patient's long-term or temporary orders, the newest first. */
export function toOrderRows(patient: Patient, now: Date, isLongTerm: boolean): InpatientOrder[] {
  const orders = selectRecordedEntries(
    isLongTerm ? longTermOrdersOf(patient) : temporaryOrdersOf(patient, now),
    patient,
    now
  )
  return orders.flatMap((order, index) => {
    // Stops are entered a day ahead. The order then counts as stopped, although it still runs.
    const lastKnownStop = endOfRecord(patient, addDays(now, 1))
    const stoppedAt = order.stopsAt && order.stopsAt <= lastKnownStop ? order.stopsAt : patient.dischargedAt
    const groupNumber = (isLongTerm ? 1000 : 2000) + orders.length - index
    return (order.drugs ?? [[order.name!, 0, '']]).map(([YiZhuMC, dose, DanCiJLDW], drugIndex) => ({
      YiZhuID: entryIdOf(patient, groupNumber * 10 + drugIndex),
      BingRenID: patient.id,
      YiZhuMC,
      PinLv: order.frequency ?? '',
      GeiYaoFS: order.route ?? '',
      DanCiJL: dose ? dose.toFixed(3) : '',
      DanCiJLDW,
      KaiZhuYSXM: patient.resident.name,
      KaiShiSJ: serverDate(order.time),
      TingZhiSJ: stoppedAt ? serverDate(stoppedAt) : neverStoppedDate,
      YiZhuZTSM: orderStateOf(order, isLongTerm && !!stoppedAt && stoppedAt <= now, now),
      YiZhuZH: String(groupNumber),
      YiZhuLB: order.drugs ? '药品' : '诊疗',
      TingZhiQK: stoppedAt ? '已停' : '未停'
    }))
  })
}

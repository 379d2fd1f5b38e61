import type { InpatientOrder } from '../../../src/script/rows/orders'
import { addDays, serverDate } from '../../dates'
import type { Inpatient } from '../inpatient'
import { labReports } from './labs'
import { medications, medicationsOfIllness, type Medication } from './data/drugs'
import { examsOf } from './exams'
import { endOfRecord, entryId, recorded } from './stay'

/** One order, or several drugs that are given together. */
interface Order extends Partial<Medication> {
  /** Name of an order that isn't a drug. */
  name?: string
  time: Date
  stops?: Date
  isRevoked?: boolean
}

function medicationsOf({ problems, allergy }: Inpatient): Medication[] {
  const names = problems
    .flatMap(({ illness }) => medicationsOfIllness[illness] ?? [])
    .map(name => (name === '头孢曲松' && /青霉素|头孢/.test(allergy) ? '左氧氟沙星' : name))
  return [...new Set(names)].map(name => medications[name])
}

function longTerm(patient: Inpatient): Order[] {
  const { admitted, department, care, condition, isNewborn } = patient
  const time = addDays(admitted, 0.02)
  const isDiabetic = patient.problems.some(({ illness }) => illness.includes('糖尿病'))
  const nursing = [
    `${department.name}护理常规`,
    `${['特', '一', '二', '三'][care]}级护理`,
    isNewborn ? '母乳喂养' : isDiabetic ? '糖尿病饮食' : '普通饮食',
    ...(condition ? [condition] : [])
  ]
  const watching = care < 2 && !isNewborn ? ['心电监护', '记24小时出入量'] : []
  return [
    ...nursing.map(name => ({ name, time })),
    ...watching.map(name => ({ name, time, frequency: 'qd' })),
    ...medicationsOf(patient).map(one => ({
      ...one,
      time,
      stops: one.days ? addDays(time, one.days) : undefined
    }))
  ]
}

function temporary(patient: Inpatient, now: Date): Order[] {
  const { admitted, operation, isNewborn } = patient
  const once = (name: string, time: Date): Order => ({
    name,
    time,
    frequency: 'st',
    stops: addDays(time, 0.02)
  })
  return [
    ...labReports(patient, now).map(({ name, requested }) => once(name, requested)),
    ...examsOf(patient).map(({ name, sent }) => once(name, sent)),
    // The first drug is also given once right after the admission.
    ...medicationsOf(patient)
      .slice(0, 1)
      .map(one => ({ ...one, ...once('', addDays(admitted, 0.01)) })),
    ...(operation ? [once(`拟行${operation.name}`, addDays(operation.date, -0.04))] : []),
    ...(isNewborn ? [] : [{ ...once('大便常规', addDays(admitted, 0.02)), isRevoked: true }])
  ].filter(({ time }) => time >= admitted)
}

const neverStopped = '/Date(-2209017600000+0800)/'
/** After how many minutes nurses have confirmed an order, and carried it out. */
const [CONFIRMING, CARRYING_OUT] = [10, 30]

function stateOf({ time, isRevoked }: Order, isStopped: boolean, now: Date) {
  const minutes = (+now - +time) / 60_000
  if (isRevoked) return '已撤销'
  if (minutes < CARRYING_OUT) return minutes < CONFIRMING ? '未确认' : '已确认'
  return isStopped ? '已停止' : '已执行'
}

/** A patient's long-term or temporary orders, the newest first. */
export function orderRows(patient: Inpatient, now: Date, isLongTerm: boolean): InpatientOrder[] {
  const orders = recorded(isLongTerm ? longTerm(patient) : temporary(patient, now), patient, now)
  return orders.flatMap((order, index) => {
    const stop = order.stops && order.stops <= endOfRecord(patient, now) ? order.stops : patient.discharged
    const group = (isLongTerm ? 1000 : 2000) + orders.length - index
    return (order.drugs ?? [[order.name!, 0, '']]).map(([YiZhuMC, dose, DanCiJLDW], position) => ({
      YiZhuID: entryId(patient, group * 10 + position),
      BingRenID: patient.id,
      YiZhuMC,
      PinLv: order.frequency ?? '',
      GeiYaoFS: order.route ?? '',
      DanCiJL: dose ? dose.toFixed(3) : '',
      DanCiJLDW,
      KaiZhuYSXM: patient.resident.name,
      KaiShiSJ: serverDate(order.time),
      TingZhiSJ: stop ? serverDate(stop) : neverStopped,
      YiZhuZTSM: stateOf(order, isLongTerm && !!stop, now),
      YiZhuZH: String(group),
      YiZhuLB: order.drugs ? '药品' : '诊疗',
      TingZhiQK: stop ? '已停' : '未停'
    }))
  })
}

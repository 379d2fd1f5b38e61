import { stayDays } from '@/kit/ward/stay'
import { asText, is, type Loose } from '@/script/loose'
import { atHospital } from '@/script/parameters'
import type { Consultation } from '@/script/rows/patientLists'
import { instant } from '@/script/serverDates'

export const isUrgent = (row: Consultation) => is(row.JiZhenBZ, 1)
export const isDone = (row: Consultation) => is(row.HuiZhenZT, 5)
const isOverdue = (row: Consultation) => is(row.ShiFouCS, 1)

/** Hospital 0009 has other fields for the state and the duration of a consultation, and other labels. */
export const hasOwnVariant = () => atHospital('0009')

/** Where there is no time, the service sends midnight of 1900-01-01. */
const isTime = (time: Consultation['HuiZhenSJ']) => !!time && !(instant(asText(time)).getFullYear() <= 1900)

/** Drops discharged patients, and marks finished consultations of hospital 0009 as other hospitals do. */
export const rowsToList = (rows: Consultation[], isVariant: boolean): Consultation[] =>
  rows
    .filter(row => !is(row.ChuYuanBZ, 1))
    .map(row => (isVariant && (isTime(row.HuiZhenSJ) || row.HuiZhenYSXM) ? { ...row, HuiZhenZT: 5 } : row))

/** How long a consultation took, or has been waiting. */
export function timeTaken(row: Consultation, now = new Date()): string {
  const end = isDone(row) ? instant(asText(row.HUIZHENWCSJ)) : now
  if (isNaN(end.getTime())) return ''
  if (!isUrgent(row)) return `${stayDays(row.ShenQingSJ, end)}天`
  // The phone's clock may be behind the hospital's.
  const minutes = Math.max(
    0,
    Math.trunc((end.getTime() - instant(asText(row.ShenQingSJ)).getTime()) / 60_000)
  )
  return isNaN(minutes) ? '' : `${Math.trunc(minutes / 60)}小时${minutes % 60}分`
}

/** The filters of the state tabs, by the code of the tab. */
export const isInState: Record<string, (row: Consultation) => boolean> = {
  '1': () => true,
  '0': isDone,
  '-1': row => !isDone(row),
  '2': isOverdue
}

interface DepartmentCount {
  KeShiID: Loose
  KeshiMC: string
  length: number
  huiZhengRS: number
  weiHuiZhenRS: number
  chaoShiRS: number
}

/** What the event `SetHuiZhenBRNum` carries. */
export interface ConsultationCounts {
  total: number
  huizhen: number
  nohuizhen: number
  over: number
  keshis: DepartmentCount[]
}

function tally(rows: Consultation[]) {
  const huizhen = rows.filter(isDone).length
  return {
    total: rows.length,
    huizhen,
    nohuizhen: rows.length - huizhen,
    over: rows.filter(isOverdue).length
  }
}

export function countConsultations(rows: Consultation[]): ConsultationCounts {
  const departments = new Map(rows.map(row => [asText(row.KeShiID), [] as Consultation[]]))
  for (const row of rows) departments.get(asText(row.KeShiID))!.push(row)
  const keshis = [...departments].map(([KeShiID, itsRows]) => {
    const { total, huizhen, nohuizhen, over } = tally(itsRows)
    return {
      KeShiID,
      KeshiMC: asText(itsRows[0].KeShiMC),
      length: total,
      huiZhengRS: huizhen,
      weiHuiZhenRS: nohuizhen,
      chaoShiRS: over
    }
  })
  return { ...tally(rows), keshis }
}

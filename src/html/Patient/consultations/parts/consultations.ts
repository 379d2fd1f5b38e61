import { stayDays } from '@/kit/ward/stay'
import { asText, is, type Loose } from '@/script/loose'
import { atHospital } from '@/script/parameters'
import type { Consultation } from '@/script/rows/patientLists'
import { instant } from '@/script/serverDates'

export const isUrgent = (row: Consultation) => is(row.JiZhenBZ, 1)
export const isDone = (row: Consultation) => is(row.HuiZhenZT, 5)
const isOverdue = (row: Consultation) => is(row.ShiFouCS, 1)

/** Hospital 0009 tells what is done and how long it took in its own way, and has its own texts. */
export const hasOwnForms = () => atHospital('0009')

/** The service has a mark for no time: midnight of 1900-01-01. */
const isTime = (time: Consultation['HuiZhenSJ']) => !!time && !(instant(asText(time)).getFullYear() <= 1900)

/** The rows of an answer that are listed. */
export const listed = (rows: Consultation[], hasOwnForms: boolean): Consultation[] =>
  rows
    .filter(row => !is(row.ChuYuanBZ, 1))
    .map(row => (hasOwnForms && (isTime(row.HuiZhenSJ) || row.HuiZhenYSXM) ? { ...row, HuiZhenZT: 5 } : row))

/** How long a consultation took, or has been waited for. */
export function remainDays(row: Consultation, now = new Date()): string {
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

/** By the code of a state tab. */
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

/** What `SetHuiZhenBRNum` tells. */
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
  const keshis = [...departments].map(([KeShiID, own]) => {
    const { total, huizhen, nohuizhen, over } = tally(own)
    return {
      KeShiID,
      KeshiMC: asText(own[0].KeShiMC),
      length: total,
      huiZhengRS: huizhen,
      weiHuiZhenRS: nohuizhen,
      chaoShiRS: over
    }
  })
  return { ...tally(rows), keshis }
}

import { startedDays } from '@/kit/ward/startedDays'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import { isAtHospital } from '@/script/parameters'
import type { ConsultationRow } from '@/script/rows/patientLists'
import { isRealTime, parseServerDate } from '@/script/serverDates'

export const isUrgent = (row: ConsultationRow) => equals(row.JiZhenBZ, 1)
export const isDone = (row: ConsultationRow) => equals(row.HuiZhenZT, 5)
const isOverdue = (row: ConsultationRow) => equals(row.ShiFouCS, 1)

/** Hospital 0009 has other fields for the state and the duration of a consultation, and other labels. */
export const isAtHospital0009 = () => isAtHospital('0009')

/** Drops discharged patients, and marks finished consultations of hospital 0009 as other hospitals do. */
export const toListedRows = (rows: ConsultationRow[], isHospital0009: boolean): ConsultationRow[] =>
  rows
    .filter(row => !equals(row.ChuYuanBZ, 1))
    .map(row =>
      isHospital0009 && (isRealTime(row.HuiZhenSJ) || row.HuiZhenYSXM) ? { ...row, HuiZhenZT: 5 } : row
    )

/** How long a consultation took, or has been waiting. */
export function durationText(row: ConsultationRow, now = new Date()): string {
  const endTime = isDone(row) ? parseServerDate(asText(row.HUIZHENWCSJ)) : now
  if (isNaN(endTime.getTime())) return ''
  if (!isUrgent(row)) return `${startedDays(row.ShenQingSJ, endTime)}天`
  // The phone's clock may be behind the hospital's.
  const minutes = Math.max(
    0,
    Math.trunc((endTime.getTime() - parseServerDate(asText(row.ShenQingSJ)).getTime()) / 60_000)
  )
  return isNaN(minutes) ? '' : `${Math.trunc(minutes / 60)}小时${minutes % 60}分`
}

/** The filters of the state tabs, by the code of the tab. */
export const stateFilterByCode: Record<string, (row: ConsultationRow) => boolean> = {
  '1': () => true,
  '0': isDone,
  '-1': row => !isDone(row),
  '2': isOverdue
}

interface DepartmentCounts {
  KeShiID: ServiceValue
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
  keshis: DepartmentCounts[]
}

function countByState(rows: ConsultationRow[]) {
  const huizhen = rows.filter(isDone).length
  return {
    total: rows.length,
    huizhen,
    nohuizhen: rows.length - huizhen,
    over: rows.filter(isOverdue).length
  }
}

export function countConsultations(rows: ConsultationRow[]): ConsultationCounts {
  const rowsByDepartment = new Map(rows.map(row => [asText(row.KeShiID), [] as ConsultationRow[]]))
  for (const row of rows) rowsByDepartment.get(asText(row.KeShiID))!.push(row)
  const keshis = [...rowsByDepartment].map(([KeShiID, departmentRows]) => {
    const { total, huizhen, nohuizhen, over } = countByState(departmentRows)
    return {
      KeShiID,
      KeshiMC: asText(departmentRows[0].KeShiMC),
      length: total,
      huiZhengRS: huizhen,
      weiHuiZhenRS: nohuizhen,
      chaoShiRS: over
    }
  })
  return { ...countByState(rows), keshis }
}

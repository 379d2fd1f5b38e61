import { equals } from '@/script/serviceValue'
import type { InfectionRecord } from '@/script/rows/ward'
import { renderTime } from '@/script/serverDates'

/** Records in the state that the ward list shows come first, each part newest first. Times become days. */
export function sortInfections(records: InfectionRecord[], YuanGanBZ: string): InfectionRecord[] {
  const rankOf = ({ STATE }: InfectionRecord) => Number(equals(STATE, YuanGanBZ))
  return records
    .map(record => ({ ...record, INFECTED_TIME: renderTime(record.INFECTED_TIME) ?? '' }))
    .sort((a, b) => rankOf(b) - rankOf(a) || b.INFECTED_TIME.localeCompare(a.INFECTED_TIME))
}

/** How the ward has judged an infection record. */
export function clinicalStateText({ REPORT_CONTENT }: InfectionRecord) {
  if (equals(REPORT_CONTENT, '')) return '待处理'
  return equals(REPORT_CONTENT, 0) ? '排除感染' : '确认感染'
}

import { asText, is } from '@/script/loose'
import type { InfectionRecord } from '@/script/rows/ward'
import { renderTime } from '@/script/serverDates'

/** With days in place of times: first those in the state that the list has marked, each part newest first. */
export function sortInfections(records: InfectionRecord[], YuanGanBZ: string): InfectionRecord[] {
  const isMarked = ({ STATE }: InfectionRecord) => Number(STATE === YuanGanBZ)
  return records
    .map(record => ({ ...record, INFECTED_TIME: renderTime(record.INFECTED_TIME) ?? '' }))
    .sort((a, b) => isMarked(b) - isMarked(a) || b.INFECTED_TIME.localeCompare(a.INFECTED_TIME))
}

/** What the ward has answered. */
export function clinicalState({ REPORT_CONTENT }: InfectionRecord) {
  if (!asText(REPORT_CONTENT)) return '待处理'
  return is(REPORT_CONTENT, 0) ? '排除感染' : '确认感染'
}

import { is } from '@/script/loose'
import { parameterList } from '@/script/parameters'
import type { SurgeryCountEntry, SurgeryCounts } from '@/script/rows/patientLists'

/** The register for the performance assessment sends its totals as one entry among those of the theatres. */
export function registerCounts(entries: SurgeryCountEntry[]): SurgeryCounts {
  const total = entries.find(entry => is(entry.XiangMuMC, '手术病人总数'))
  return { ...total, MingXi: entries.filter(entry => entry !== total) }
}

export function operationFilters() {
  const members = parameterList('手术病人列表过滤')
  return {
    byDates: members.includes('日期'),
    byDepartment: members.includes('科室'),
    bySearch: !members.length
  }
}

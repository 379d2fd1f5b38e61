import { equals } from '@/script/serviceValue'
import { parameterItems } from '@/script/parameters'
import type { SurgeryCountEntry, SurgeryCounts } from '@/script/rows/patientLists'

/** The register for the performance assessment sends its totals as one entry among those of the theatres. */
export function toSurgeryCounts(entries: SurgeryCountEntry[]): SurgeryCounts {
  const totalEntry = entries.find(entry => equals(entry.XiangMuMC, '手术病人总数'))
  return { ...totalEntry, MingXi: entries.filter(entry => entry !== totalEntry) }
}

export function operationFilters() {
  const filterNames = parameterItems('手术病人列表过滤')
  return {
    hasDateFilter: filterNames.includes('日期'),
    hasDepartmentFilter: filterNames.includes('科室'),
    hasSearch: !filterNames.length
  }
}

import { setOutpatient, setPatient } from '@/kit/patientContext'
import { bedText } from '@/kit/ward/rowTexts'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { CriticalExamFields, CriticalLabFields } from '@/script/rows/criticalValues'
import { openWindow } from '@/shell/windows'

// Trends and images are requested for the current patient, so the critical value's patient is set first.

const titleOf = (bedNumber: ServiceValue, patientName: ServiceValue, itemName: ServiceValue) =>
  `${bedText(bedNumber)} ${asText(patientName)} ${asText(itemName)}`.trimStart()

export function openLabReport(rows: CriticalLabFields[], index: number): void {
  const row = rows[index]
  if (equals(row.JiuZhenLX, 1)) setOutpatient({ ...row, JiuZhenKH: row.BingAnHao })
  else setPatient(row, { 床号: row.DangQianCW, 科室名称: row.DangQianKS })
  const title = titleOf(row.DangQianCW, row.BingRenXM, row.JianYanZBMC)
  const pageParam = { index, json: JSON.stringify(rows), title }
  openWindow({ page: 'html/Patient/JianYanInfo_win', pageParam, reload: true })
}

export function openExamReport(row: CriticalExamFields, windowName = 'JianChaContainer'): void {
  if (equals(row.ZhuYuanBZ, 0)) setOutpatient(row)
  else setPatient(row, { 床号: row.ChuangWeiHao })
  const title = titleOf(row.ChuangWeiHao, row.BingRenXM, row.JianChaXM)
  const pageParam = { title, jianChaId: row.JianChaID }
  openWindow({ name: windowName, page: 'html/Patient/JianChaContainer', pageParam, reload: true })
}

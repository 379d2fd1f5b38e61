import { bedText, inBrackets } from '@/kit/ward/rowTexts'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { ExamCriticalValue, LabCriticalValue } from '@/script/rows/criticalValues'

/** What the card of a critical value shows, of either kind. */
export interface Card {
  time?: string | null
  itemText: string
  state?: string | null
  visitType?: '门诊' | '住院'
  departmentName?: string | null
  bedNumber: ServiceValue
  patientName?: string | null
  patientNumber: ServiceValue
}

export const toLabCard = (row: LabCriticalValue): Card => ({
  time: row.JieShouSJ,
  itemText: `检验项目：${asText(row.JianYanZBMC)}`,
  state: row.QueRenZT,
  visitType: equals(row.JiuZhenLX, 1) ? '门诊' : equals(row.JiuZhenLX, 2) ? '住院' : undefined,
  departmentName: row.DangQianKS,
  bedNumber: row.DangQianCW,
  patientName: row.BingRenXM,
  patientNumber: row.BingAnHao
})

export const toExamCard = (row: ExamCriticalValue): Card => ({
  time: row.BaoGaoSJT,
  itemText: `检查项目：${asText(row.JianChaXM)}`,
  state: row.QueRenZT,
  visitType: equals(row.ZhuYuanBZ, 0) ? '门诊' : equals(row.ZhuYuanBZ, 1) ? '住院' : undefined,
  departmentName: row.ShenQingKS,
  bedNumber: row.ChuangWeiHao,
  patientName: row.BingRenXM,
  patientNumber: row.BingRenID
})

/** The patient and where they are. */
export const patientText = (
  { visitType, departmentName, bedNumber, patientName, patientNumber }: Card,
  showsDepartment: boolean
) =>
  [
    visitType,
    showsDepartment && departmentName,
    visitType !== '门诊' && bedText(bedNumber),
    asText(patientName) + inBrackets(patientNumber)
  ]
    .filter(Boolean)
    .join(' — ')

import { bedText, inBrackets } from '@/kit/ward/rowTexts'
import { asText, is, type Loose } from '@/script/loose'
import type { ExamCriticalValue, LabCriticalValue } from '@/script/rows/criticalValues'

/** What the card of a critical value shows, of either kind. */
export interface Card {
  time?: string | null
  item: string
  state?: string | null
  visit?: '门诊' | '住院'
  department?: string | null
  bed: Loose
  name?: string | null
  number: Loose
}

export const labCard = (row: LabCriticalValue): Card => ({
  time: row.JieShouSJ,
  item: `检验项目：${asText(row.JianYanZBMC)}`,
  state: row.QueRenZT,
  visit: is(row.JiuZhenLX, 1) ? '门诊' : is(row.JiuZhenLX, 2) ? '住院' : undefined,
  department: row.DangQianKS,
  bed: row.DangQianCW,
  name: row.BingRenXM,
  number: row.BingAnHao
})

export const examCard = (row: ExamCriticalValue): Card => ({
  time: row.BaoGaoSJT,
  item: `检查项目：${asText(row.JianChaXM)}`,
  state: row.QueRenZT,
  visit: is(row.ZhuYuanBZ, 0) ? '门诊' : is(row.ZhuYuanBZ, 1) ? '住院' : undefined,
  department: row.ShenQingKS,
  bed: row.ChuangWeiHao,
  name: row.BingRenXM,
  number: row.BingRenID
})

/** The patient and where they are. */
export const patientLine = ({ visit, department, bed, name, number }: Card, showsDepartment: boolean) =>
  [visit, showsDepartment && department, visit !== '门诊' && bedText(bed), asText(name) + inBrackets(number)]
    .filter(Boolean)
    .join(' — ')

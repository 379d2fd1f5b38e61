import { asText } from '@/script/loose'
import type { ChatPatient, ConsultationFields } from '@/script/rows/chat'

export interface ConsultationForm
  extends ChatPatient, Partial<Pick<ConsultationFields, 'ChuangJianRen' | 'JieShouRen'>> {
  RuYuanZD: string
  BingQingZY: string
  HuiZhenMD: string
  HuiZhenSJ: string
}

const unescaped = (diagnosis: ChatPatient['RuYuanZD']) =>
  asText(diagnosis).replaceAll('&lt;', '<').replaceAll('&gt;', '>')

/** The form of a new request. */
export const formFor = (patient: ChatPatient = {}): ConsultationForm => ({
  ...patient,
  RuYuanZD: unescaped(patient.RuYuanZD),
  BingQingZY: '',
  HuiZhenMD: '',
  HuiZhenSJ: ''
})

/** The form of a stored request. */
export const formOf = (row: ConsultationFields): ConsultationForm => ({
  BingRenID: row.BingRenZYID,
  BingRenXM: row.BingRenXM,
  XingBie: row.BingRenXB,
  NianLing: row.BingRenNL,
  BingAnHao: row.BingRenBAH,
  RuYuanRQ: row.BingRenRYRQ,
  ChuangHao: row.BingRenCH,
  RuYuanZD: unescaped(row.LinChuangZD),
  BingQingZY: asText(row.BingQingZY),
  HuiZhenMD: asText(row.YaoQiuMD),
  HuiZhenSJ: asText(row.HuiZhenYQRQ),
  ChuangJianRen: row.ChuangJianRen,
  JieShouRen: row.JieShouRen
})

import { asText } from '@/script/serviceValue'
import type { ChatPatient, ConsultationFields } from '@/script/rows/chat'

export interface ConsultationForm
  extends ChatPatient, Partial<Pick<ConsultationFields, 'ChuangJianRen' | 'JieShouRen'>> {
  RuYuanZD: string
  BingQingZY: string
  HuiZhenMD: string
  HuiZhenSJ: string
}

const unescapeMarkup = (diagnosis: ChatPatient['RuYuanZD']) =>
  asText(diagnosis).replaceAll('&lt;', '<').replaceAll('&gt;', '>')

export const createForm = (patient: ChatPatient = {}): ConsultationForm => ({
  ...patient,
  RuYuanZD: unescapeMarkup(patient.RuYuanZD),
  BingQingZY: '',
  HuiZhenMD: '',
  HuiZhenSJ: ''
})

export const formOfRequest = (row: ConsultationFields): ConsultationForm => ({
  BingRenID: row.BingRenZYID,
  BingRenXM: row.BingRenXM,
  XingBie: row.BingRenXB,
  NianLing: row.BingRenNL,
  BingAnHao: row.BingRenBAH,
  RuYuanRQ: row.BingRenRYRQ,
  ChuangHao: row.BingRenCH,
  RuYuanZD: unescapeMarkup(row.LinChuangZD),
  BingQingZY: asText(row.BingQingZY),
  HuiZhenMD: asText(row.YaoQiuMD),
  HuiZhenSJ: asText(row.HuiZhenYQRQ),
  ChuangJianRen: row.ChuangJianRen,
  JieShouRen: row.JieShouRen
})

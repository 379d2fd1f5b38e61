import type { LabReportRow, LabResultRow, LabTrendRow } from '../../../src/script/rows/labs'
import { dayText, serverDate } from '../../dates'
import { profileOf } from '../../institutions'
import { labAbbreviations } from '../data/labAbbreviations'
import type { Inpatient } from '../inpatient'
import type { LabReport, LabResult } from './labs'

export const reportRow = (patient: Inpatient, report: LabReport): LabReportRow => ({
  YangBenHao: report.number,
  BingRenID: patient.id,
  XiangMuMC: report.name,
  ShuJuLX: report.isHistoric ? 2 : 1,
  JieShouNF: dayText(report.received).slice(0, 4),
  JieShouSJ2: dayText(report.received).slice(5),
  ShenQingSJ: serverDate(report.requested),
  JieShouSJ: serverDate(report.received),
  BeiZhu: report.remark,
  ShenHeYJ: '',
  YangBenLX: report.sample
})

const signs = { high: '↑', low: '↓', '': '' }
const codes = { high: '1', low: '-1', '': '0' }

/** Hospitals mark what is too high or low with arrows, or with codes. */
export function resultRow(result: LabResult, hospital: string): LabResultRow {
  const { id, name, text, unit, low, high, flag } = result
  const usesCodes = profileOf(hospital).parameters.检验异常按照结果标志判断
  return {
    JianYanZBID: id,
    YingWenMC: labAbbreviations[name],
    ZhongWenMC: name,
    JianYanJG: text,
    DanWei: unit,
    JieGuoBZ: (usesCodes ? codes : signs)[flag],
    CanKaoXX: low,
    CanKaoSX: high,
    CanKaoFW: low && `${low}-${high}`
  }
}

export const trendRow = ({ name, text, unit, low, high }: LabResult, report: LabReport): LabTrendRow => ({
  ZhongWenMC: name,
  JianYanJG: text,
  DanWei: unit,
  CanKaoXX: low,
  CanKaoSX: high,
  JianYanRQ: serverDate(report.received)
})

import type { LabReportRow, LabResultRow, LabTrendRow } from '../../../src/script/rows/labs'
import { dayText, serverDate } from '../../dates'
import { institutionProfileOf } from '../../institutions'
import { labAbbreviations } from '../data/labAbbreviations'
import type { Patient } from '../patient'
import type { LabReport, LabResult } from './labs'

export const toReportRow = (patient: Patient, report: LabReport): LabReportRow => ({
  YangBenHao: report.sampleNumber,
  BingRenID: patient.id,
  XiangMuMC: report.name,
  ShuJuLX: report.isHistoric ? 2 : 1,
  JieShouNF: dayText(report.reportedAt).slice(0, 4),
  JieShouSJ2: dayText(report.reportedAt).slice(5),
  ShenQingSJ: serverDate(report.requestedAt),
  JieShouSJ: serverDate(report.reportedAt),
  BeiZhu: report.remark,
  ShenHeYJ: '',
  YangBenLX: report.specimenName
})

const flagArrows = { high: '↑', low: '↓', '': '' }
const flagCodes = { high: 1, low: -1, '': 0 }

/** Hospitals mark what is too high or low with arrows, or with codes: 1 and -1, or 2 and -2 if it is critical. */
export function toResultRow(result: LabResult, hospitalId: string): LabResultRow {
  const { id, name, text, unit, low, high, flag, isCritical } = result
  const usesCodes = institutionProfileOf(hospitalId).parameters.检验异常按照结果标志判断
  return {
    JianYanZBID: id,
    YingWenMC: labAbbreviations[name],
    ZhongWenMC: name,
    JianYanJG: text,
    DanWei: unit,
    JieGuoBZ: usesCodes ? String(flagCodes[flag] * (isCritical ? 2 : 1)) : flagArrows[flag],
    CanKaoXX: low,
    CanKaoSX: high,
    CanKaoFW: low && `${low}-${high}`
  }
}

export const toTrendRow = ({ name, text, unit, low, high }: LabResult, report: LabReport): LabTrendRow => ({
  ZhongWenMC: name,
  JianYanJG: text,
  DanWei: unit,
  CanKaoXX: low,
  CanKaoSX: high,
  JianYanRQ: serverDate(report.reportedAt)
})

import type { LabReportRow, LabResultRow, LabTrendRow } from '../../src/script/rows/labs'
import { encryptFor } from '../ciphers'
import { dayText, serverDate } from '../dates'
import { profileOf } from '../institutions'
import { defineActions, type Context } from '../service'
import type { Inpatient } from '../world/inpatient'
import { labReport, labReports, labResults, type LabReport, type LabResult } from '../world/labs'

export default defineActions({
  'API_BingRenYW.svc': {
    /** The newest first. */
    GetJianYanBG({ BingRenID, FanHuiSL }, { institution, now, user }) {
      const patient = institution.inpatient(BingRenID)
      if (!patient) return []
      return labReports(patient, now)
        .slice(0, Number(FanHuiSL))
        .map(report =>
          encryptFor(user.hospital, reportRow(patient, report), 'XiangMuMC', 'BingRenID', 'YangBenHao')
        )
    },

    GetJianYanBGMX({ 病人ID: BingRenID, YangBenHao }, { institution, user }) {
      const patient = institution.inpatient(BingRenID)
      const report = patient && labReport(patient, YangBenHao)
      if (!report) return []
      return labResults(patient, report).map(result =>
        encryptFor(user.hospital, resultRow(result, user), 'JianYanZBID', 'ZhongWenMC', 'JianYanJG')
      )
    },

    /** One item through all reports, the oldest first. */
    GetJianYanBGMXFW({ BingRenID, XiangMuID }, { institution, now, user }) {
      const patient = institution.inpatient(BingRenID)
      if (!patient) return []
      return labReports(patient, now)
        .toReversed()
        .flatMap(report =>
          labResults(patient, report)
            .filter(({ id }) => id === XiangMuID)
            .map(result => encryptFor(user.hospital, trendRow(result, report), 'ZhongWenMC', 'JianYanJG'))
        )
    }
  }
})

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

function resultRow(
  { id, name, text, unit, low, high, flag }: LabResult,
  user: Context['user']
): LabResultRow {
  const usesCodes = profileOf(user.hospital).parameters.检验异常按照结果标志判断
  return {
    JianYanZBID: id,
    ZhongWenMC: name,
    JianYanJG: text,
    DanWei: unit,
    JieGuoBZ: (usesCodes ? codes : signs)[flag],
    CanKaoXX: low,
    CanKaoSX: high,
    CanKaoFW: low && `${low}-${high}`
  }
}

const trendRow = ({ name, text, unit, low, high }: LabResult, report: LabReport): LabTrendRow => ({
  ZhongWenMC: name,
  JianYanJG: text,
  DanWei: unit,
  CanKaoXX: low,
  CanKaoSX: high,
  JianYanRQ: serverDate(report.received)
})

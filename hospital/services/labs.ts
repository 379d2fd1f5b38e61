import { encryptFor } from '../ciphers'
import { defineActions } from '../service'
import { reportRow, resultRow, trendRow } from '../world/labRows'
import { labReport, labReports, labResults } from '../world/labs'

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
        encryptFor(user.hospital, resultRow(result, user.hospital), 'JianYanZBID', 'ZhongWenMC', 'JianYanJG')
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

import { encryptFor } from '../../ciphers'
import { defineActions } from '../../service'
import { requestedPatient, patientOfCard } from '../../world/clinic/reports'
import type { Inpatient } from '../../world/inpatient'
import { reportRow, resultRow, trendRow } from '../../world/record/labRows'
import { labReport, labReports, labResults } from '../../world/record/labs'

/** The newest first. */
const reportRows = (patient: Inpatient | undefined, now: Date, limit?: string) =>
  patient
    ? labReports(patient, now)
        .slice(0, limit ? Number(limit) : undefined)
        .map(report => reportRow(patient, report))
    : []

function resultRows(patient: Inpatient | undefined, YangBenHao: string, hospital: string) {
  const report = patient && labReport(patient, YangBenHao)
  return report ? labResults(patient, report).map(result => resultRow(result, hospital)) : []
}

/** The results of one item in all reports, the oldest first. */
const trendRows = (patient: Inpatient | undefined, XiangMuID: string, now: Date) =>
  patient
    ? labReports(patient, now)
        .toReversed()
        .flatMap(report =>
          labResults(patient, report)
            .filter(({ id }) => id === XiangMuID)
            .map(result => trendRow(result, report))
        )
    : []

export default defineActions({
  'API_BingRenYW.svc': {
    GetJianYanBG: (params, { institution, now, user }) =>
      reportRows(requestedPatient(institution, params), now, params.FanHuiSL).map(row =>
        encryptFor(user.hospital, row, 'XiangMuMC', 'BingRenID', 'YangBenHao')
      ),

    GetJianYanBGMX: (params, { institution, user }) =>
      resultRows(institution.inpatient(params.病人ID), params.YangBenHao, user.hospital).map(row =>
        encryptFor(user.hospital, row, 'JianYanZBID', 'ZhongWenMC', 'JianYanJG')
      ),

    GetJianYanBGMXFW: (params, { institution, now, user }) =>
      trendRows(requestedPatient(institution, params), params.XiangMuID, now).map(row =>
        encryptFor(user.hospital, row, 'ZhongWenMC', 'JianYanJG')
      ),

    YLTGetJianYanBG: ({ BingRenID, FanHuiSL, JiGouDM }, { hospital, now }) =>
      reportRows(hospital.world.institution(JiGouDM).inpatient(BingRenID), now, FanHuiSL),

    /** The number of a sample is the id of the stay and five digits. */
    YLTGetJianYanBGMX: ({ JiGouDM, YangBenHao }, { hospital }) =>
      resultRows(hospital.world.institution(JiGouDM).inpatient(YangBenHao.slice(0, -5)), YangBenHao, JiGouDM),

    YLTGetJianYanBGMXFW: ({ BingRenID, XiangMuID, JiGouDM }, { hospital, now }) =>
      trendRows(hospital.world.institution(JiGouDM).inpatient(BingRenID), XiangMuID, now)
  },

  'API_YiDongZJ.svc': {
    GetMenZhenJYBG: ({ JiuZhenKH }, { institution, now }) =>
      reportRows(patientOfCard(institution, JiuZhenKH), now)
  }
})

import { withEncryptedFields } from '../../ciphers'
import { defineActions } from '../../service'
import { findRequestedPatient, findPatientByCard } from '../../world/clinic/reports'
import type { Patient } from '../../world/patient'
import { toReportRow, toResultRow, toTrendRow } from '../../world/record/labRows'
import { findLabReport, labReportsOf, labResultsOf } from '../../world/record/labs'

/** The newest first. */
const toReportRows = (patient: Patient | undefined, now: Date, limit?: string) =>
  patient
    ? labReportsOf(patient, now)
        .slice(0, limit ? Number(limit) : undefined)
        .map(report => toReportRow(patient, report))
    : []

/** The app always asks for results that are no culture (`XiJunBZ` "0"), so a culture's report is answered without rows. */
function toResultRows(patient: Patient | undefined, YangBenHao: string, hospitalId: string) {
  const report = patient && findLabReport(patient, YangBenHao)
  const results = report ? labResultsOf(patient, report) : []
  return results.filter(({ name }) => name !== '细菌培养').map(result => toResultRow(result, hospitalId))
}

/** The results of one item in all reports, the oldest first. */
const toTrendRows = (patient: Patient | undefined, XiangMuID: string, now: Date) =>
  patient
    ? labReportsOf(patient, now)
        .toReversed()
        .flatMap(report =>
          labResultsOf(patient, report)
            .filter(({ id }) => id === XiangMuID)
            .map(result => toTrendRow(result, report))
        )
    : []

export default defineActions({
  'API_BingRenYW.svc': {
    GetJianYanBG: (params, { institution, now, user }) =>
      toReportRows(findRequestedPatient(institution, params), now, params.FanHuiSL).map(row =>
        withEncryptedFields(user.hospitalId, row, 'XiangMuMC', 'BingRenID', 'YangBenHao')
      ),

    GetJianYanBGMX: (params, { institution, user }) =>
      toResultRows(institution.findPatient(params.病人ID), params.YangBenHao, user.hospitalId).map(row =>
        withEncryptedFields(user.hospitalId, row, 'JianYanZBID', 'ZhongWenMC', 'JianYanJG')
      ),

    GetJianYanBGMXFW: (params, { institution, now, user }) =>
      toTrendRows(findRequestedPatient(institution, params), params.XiangMuID, now).map(row =>
        withEncryptedFields(user.hospitalId, row, 'ZhongWenMC', 'JianYanJG')
      ),

    YLTGetJianYanBG: ({ BingRenID, FanHuiSL, JiGouDM }, { hospital, now }) =>
      toReportRows(hospital.world.institution(JiGouDM).findPatient(BingRenID), now, FanHuiSL),

    /** The number of a sample is the id of the stay and five digits. */
    YLTGetJianYanBGMX: ({ JiGouDM, YangBenHao }, { hospital }) =>
      toResultRows(
        hospital.world.institution(JiGouDM).findPatient(YangBenHao.slice(0, -5)),
        YangBenHao,
        JiGouDM
      ),

    YLTGetJianYanBGMXFW: ({ BingRenID, XiangMuID, JiGouDM }, { hospital, now }) =>
      toTrendRows(hospital.world.institution(JiGouDM).findPatient(BingRenID), XiangMuID, now)
  },

  'API_YiDongZJ.svc': {
    GetMenZhenJYBG: ({ JiuZhenKH }, { institution, now }) =>
      toReportRows(findPatientByCard(institution, JiuZhenKH), now)
  }
})

import { defineActions } from '../../service'
import { vitalSignsInOldFormat, vitalSignsOf, stayWeekCountOf } from '../../world/record/signs'

/** The older requests have no `HospitalID`, and get answers of another form. */
export default defineActions({
  'API_BingRenYW.svc': {
    GetTiZhenSJQSSJ({ BingRenID, HospitalID }, { institution, now }) {
      const patient = institution.findPatient(BingRenID)
      const weekCount = patient ? stayWeekCountOf(patient, now) : 0
      if (HospitalID !== undefined) return { ZhouShu: weekCount }
      return patient ? [{ ZhouQiShu: weekCount }] : []
    },

    GetTiZhenXX({ BingRenID, ShuJuFW, HospitalID }, { institution, now }) {
      const patient = institution.findPatient(BingRenID)
      const formatSigns = HospitalID === undefined ? vitalSignsInOldFormat : vitalSignsOf
      return patient ? [formatSigns(patient, now, Number(ShuJuFW))] : []
    }
  }
})

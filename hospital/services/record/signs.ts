import { defineActions } from '../../service'
import { olderVitalSigns, vitalSigns, weeksOfSigns } from '../../world/record/signs'

/** The older requests have no `HospitalID`, and get answers of another form. */
export default defineActions({
  'API_BingRenYW.svc': {
    GetTiZhenSJQSSJ({ BingRenID, HospitalID }, { institution, now }) {
      const patient = institution.inpatient(BingRenID)
      const weeks = patient ? weeksOfSigns(patient, now) : 0
      if (HospitalID !== undefined) return { ZhouShu: weeks }
      return patient ? [{ ZhouQiShu: weeks }] : []
    },

    GetTiZhenXX({ BingRenID, ShuJuFW, HospitalID }, { institution, now }) {
      const patient = institution.inpatient(BingRenID)
      const signsOf = HospitalID === undefined ? olderVitalSigns : vitalSigns
      return patient ? [signsOf(patient, now, Number(ShuJuFW))] : []
    }
  }
})

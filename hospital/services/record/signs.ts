import { defineActions } from '../../service'
import { vitalSigns, weeksOfSigns } from '../../world/record/signs'

export default defineActions({
  'API_BingRenYW.svc': {
    GetTiZhenSJQSSJ({ BingRenID }, { institution, now }) {
      const patient = institution.inpatient(BingRenID)
      return { ZhouShu: patient ? weeksOfSigns(patient, now) : 0 }
    },

    GetTiZhenXX({ BingRenID, ShuJuFW }, { institution, now }) {
      const patient = institution.inpatient(BingRenID)
      return patient ? [vitalSigns(patient, now, Number(ShuJuFW))] : []
    }
  }
})

import { defineActions } from '../service'
import { settingsOf } from '../world/settings'

export default defineActions({
  'API_YiDongZJ.svc': {
    GetYiShengXXList({ YiShengID }, { institution, user }) {
      const doctor = institution.person(YiShengID) ?? user
      const { id: KeShiID, name: KeShiMC } = doctor.department
      return [
        { YiShengXM: doctor.name, KeShiID, KeShiMC, CaoZuoZT: 1, YiShengQMZT: '', ...settingsOf(doctor) }
      ]
    }
  }
})

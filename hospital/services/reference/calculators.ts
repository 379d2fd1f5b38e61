import { oncePer } from '../../oncePer'
import { Coded, defineActions } from '../../service'
import type { Staff } from '../../world/staff'

/** Titles of calculators by their code. */
const favouritesOf = oncePer((_: Staff) => new Map<string, string>())

export default defineActions({
  'API_YiXueZX.svc': {
    GetYiXueGJSCLB: (_, { user }) =>
      [...favouritesOf(user)].map(([GongJuWJMC, GongJuBT]) => ({ GongJuBT, GongJuWJMC })),

    SaveYiXueGJSC({ GongJuBT, GongJuWJMC }, { user }) {
      favouritesOf(user).set(GongJuWJMC, GongJuBT)
      return new Coded(1, null)
    },

    CancelYiXueGJSC({ GongJuWJMC }, { user }) {
      favouritesOf(user).delete(GongJuWJMC)
      return new Coded(1, null)
    }
  }
})

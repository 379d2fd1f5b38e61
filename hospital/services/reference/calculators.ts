import { memoize } from '../../memoize'
import { ContentWithCode, defineActions } from '../../service'
import type { Staff } from '../../world/staff'

/** Titles of calculators by their code. */
const favouriteCalculatorsOf = memoize((_: Staff) => new Map<string, string>())

export default defineActions({
  'API_YiXueZX.svc': {
    GetYiXueGJSCLB: (_, { user }) =>
      [...favouriteCalculatorsOf(user)].map(([GongJuWJMC, GongJuBT]) => ({ GongJuBT, GongJuWJMC })),

    SaveYiXueGJSC({ GongJuBT, GongJuWJMC }, { user }) {
      favouriteCalculatorsOf(user).set(GongJuWJMC, GongJuBT)
      return new ContentWithCode(1, null)
    },

    CancelYiXueGJSC({ GongJuWJMC }, { user }) {
      favouriteCalculatorsOf(user).delete(GongJuWJMC)
      return new ContentWithCode(1, null)
    }
  }
})

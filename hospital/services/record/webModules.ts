import { defineActions } from '../../service'

export default defineActions({
  'API_BingRenYW.svc': {
    Get360ViewUrl: ({ Type }, { user, address }) =>
      address(`outside/360?user=${user.id}&type=${encodeURIComponent(Type)}`),

    GetShuiMianJK: (_, { user, address }) => address(`outside/sleep?user=${user.id}`)
  }
})

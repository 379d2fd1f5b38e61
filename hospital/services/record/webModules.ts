import { defineActions } from '../../service'

export default defineActions({
  'API_BingRenYW.svc': {
    Get360ViewUrl: ({ Type }, { user, addressOf }) =>
      addressOf(`outside/360?user=${user.id}&type=${encodeURIComponent(Type)}`),

    GetShuiMianJK: (_, { user, addressOf }) => addressOf(`outside/sleep?user=${user.id}`)
  }
})

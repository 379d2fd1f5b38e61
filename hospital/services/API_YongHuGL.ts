import { defineService } from '../service'

export default defineService({
  SaveMoKuaiSY: () => null
})

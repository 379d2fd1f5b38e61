import type { Hospital } from '../hospital'
import { defineActions, refuse } from '../service'
import { addContainer, containersOf } from '../world/containers'
import { pagePictures } from '../world/papers'

const containerOf = (hospital: Hospital, id: unknown) =>
  containersOf(hospital).get(String(id)) ?? refuse('病历不存在')

export default defineActions({
  'API_YuanNeiZX.svc': {
    GetFuJianTPList: ({ FuJianURL }, context) => pagePictures(context, FuJianURL)
  },

  'API_GongYongYW.svc': {
    GetWenDangTPList: ({ WenDangLJ }, context) => pagePictures(context, WenDangLJ)
  },

  'API_RuYuanSQ.svc': {
    SaveBingLiXX: ({ BingLiSM = '' }, { hospital }) => ({
      BingLiID: addContainer(hospital, { description: BingLiSM, pictures: [] })
    }),

    GetBingLiXQ({ BingLiID }, { hospital, address }) {
      const { description, pictures } = containerOf(hospital, BingLiID)
      const TuPianList = pictures.map(path => ({ WenJianLJ: address(path) }))
      return [{ BingLiID, BingLiSM: description, TuPianList }]
    },

    UpdateBingLiXX({ BingLiID, BingLiSM }, { hospital }) {
      containerOf(hospital, BingLiID).description = BingLiSM
    },

    async UploadBingLi(_, { hospital, files, extras: [id] }) {
      const picture = files.TouXiangURL ?? refuse('请选择图片')
      containerOf(hospital, id).pictures.push(await hospital.keep(picture))
    }
  }
})

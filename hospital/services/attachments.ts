import type { Hospital } from '../hospital'
import { defineActions, refuse } from '../service'
import { addAttachment, attachmentsOf } from '../world/attachments'
import { drawPagePictures } from '../world/papers'

const findAttachment = (hospital: Hospital, id: unknown) =>
  attachmentsOf(hospital).get(String(id)) ?? refuse('病历不存在')

export default defineActions({
  'API_YuanNeiZX.svc': {
    GetFuJianTPList: ({ FuJianURL }, context) => drawPagePictures(context, FuJianURL)
  },

  'API_GongYongYW.svc': {
    GetWenDangTPList: ({ WenDangLJ }, context) => drawPagePictures(context, WenDangLJ)
  },

  'API_RuYuanSQ.svc': {
    SaveBingLiXX: ({ BingLiSM = '' }, { hospital }) => ({
      BingLiID: addAttachment(hospital, { description: BingLiSM, picturePaths: [] })
    }),

    GetBingLiXQ({ BingLiID }, { hospital, addressOf }) {
      const { description, picturePaths } = findAttachment(hospital, BingLiID)
      const TuPianList = picturePaths.map(path => ({ WenJianLJ: addressOf(path) }))
      return [{ BingLiID, BingLiSM: description, TuPianList }]
    },

    UpdateBingLiXX({ BingLiID, BingLiSM }, { hospital }) {
      findAttachment(hospital, BingLiID).description = BingLiSM
    },

    async UploadBingLi(_, { hospital, files, extraSegments: [id] }) {
      const picture = files.TouXiangURL ?? refuse('请选择图片')
      findAttachment(hospital, id).picturePaths.push(await hospital.storeFile(picture))
    }
  }
})

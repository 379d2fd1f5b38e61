import type { ClinicChatMessage } from '../../../src/script/rows/clinic'
import { serverDate } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import { appointmentsOf, unreadCountOf } from '../../world/clinic/appointments'

const findAppointment = (id: string, { institution, user, now }: Context) =>
  appointmentsOf(institution, user, now).find(one => one.id === id) ?? refuse('未找到预约记录')

export default defineActions({
  'API_YiDongZJ.svc': {
    /** Returns the whole conversation and marks it as read. */
    GetWenZhenJL({ YuYueJLUID }, context): ClinicChatMessage[] {
      const { messages } = findAppointment(YuYueJLUID, context)
      for (const message of messages) message.isUnread = false
      return messages.map(({ content, isPicture, isFromDoctor, time }) => ({
        NeiRong: isPicture && content.startsWith('files/') ? context.addressOf(content) : content,
        NeiRongLX: isPicture ? '2' : '1',
        YiShengHFBZ: isFromDoctor ? '1' : '0',
        CaoZuoSJ: serverDate(time)
      }))
    },

    SaveWenZhenJL({ YuYueJLUID, NeiRong: content, NeiRongLX, OpenID }, context) {
      const { messages } = findAppointment(YuYueJLUID, context)
      if (!OpenID) return refuse('患者未绑定账号，无法发送消息')
      messages.push({ content, isPicture: Number(NeiRongLX) === 2, isFromDoctor: true, time: context.now })
    },

    /** How many messages of online patients the doctor has not read. */
    GetWenZhenXXWDS: (_, { institution, user, now }) => ({
      ID: appointmentsOf(institution, user, now).reduce((sum, one) => sum + unreadCountOf(one), 0)
    })
  },

  'API_TuPianGL.svc': {
    async UploadFuJian(_, { hospital, files, addressOf }) {
      if (!files.fuJian?.type.startsWith('image/')) return refuse('请上传图片')
      return { WenJianLJ: addressOf(await hospital.storeFile(files.fuJian)) }
    }
  }
})

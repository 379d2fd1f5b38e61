import type { PatientRemark, RemarkAttachment } from '../../../src/script/rows/notes'
import { serverDate } from '../../dates'
import { memoize } from '../../memoize'
import { defineActions, refuse } from '../../service'
import type { Institution } from '../../world/institution'

interface Remark {
  stayId: string
  remarkRow: PatientRemark
}

const remarkStateOf = memoize((_: Institution) => ({
  /** The newest first. */
  remarks: [] as Remark[],
  lastId: 0,
  attachments: new Map<string, RemarkAttachment>()
}))

const remarksOn = (requestedStayId: string, institution: Institution) =>
  remarkStateOf(institution).remarks.flatMap(({ stayId: remarkedStayId, remarkRow: row }) =>
    remarkedStayId === requestedStayId ? row : []
  )

const extensionByKind: Record<string, string> = { 1: 'jpg', 2: 'amr' }

export default defineActions({
  'API_BingRenYW.svc': {
    GetBingRenBZList: ({ BingRenZYID }, { institution }) => remarksOn(BingRenZYID, institution),

    async UploadBingRenBZFJ(
      _,
      { hospital, institution, files: { fuJian }, extraSegments: [kind, extension, durationText], addressOf }
    ) {
      if (!fuJian || extensionByKind[kind] !== extension || !/^\d+$/.test(durationText))
        refuse('附件格式不正确')
      const file = new File([fuJian], `${crypto.randomUUID()}.${extension}`, { type: fuJian.type })
      const seconds = Number(durationText)
      const attachment = {
        LeiXing: Number(kind),
        WenJianLJ: addressOf(await hospital.storeFile(file)),
        ShiChang: `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
      }
      remarkStateOf(institution).attachments.set(attachment.WenJianLJ, attachment)
      return attachment
    },

    DeleteBingRenBZFJ({ ID }, { institution }) {
      if (!remarkStateOf(institution).attachments.delete(ID)) refuse('未找到该附件')
    },

    SaveBingRenBZ({ BingRenZYID, BeiZhu, BeiZhuFJs }, { institution, now }) {
      if (!institution.findPatient(BingRenZYID)) refuse('未找到该患者')
      const state = remarkStateOf(institution)
      const findStoredAttachment = ({ WenJianLJ }: RemarkAttachment) =>
        state.attachments.get(WenJianLJ) ?? refuse('附件尚未上传')
      const remarkRow = {
        BeiZhuFJs: BeiZhuFJs.map(findStoredAttachment),
        ID: String(++state.lastId),
        BeiZhuSJ: serverDate(now),
        BeiZhu
      }
      state.remarks.unshift({ stayId: BingRenZYID, remarkRow })
    },

    DeleteBingRenBZ({ ID }, { institution }) {
      const state = remarkStateOf(institution)
      const remark = state.remarks.find(({ remarkRow: row }) => row.ID === ID) ?? refuse('该备注已被删除')
      state.remarks = state.remarks.filter(one => one !== remark)
      return remarksOn(remark.stayId, institution)
    }
  }
})

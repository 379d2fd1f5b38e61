import type { PatientRemark, RemarkAttachment } from '../../../src/script/rows/notes'
import { serverDate } from '../../dates'
import { oncePer } from '../../oncePer'
import { defineActions, refuse } from '../../service'
import type { Institution } from '../../world/institution'

interface Remark {
  patient: string
  row: PatientRemark
}

const stateOf = oncePer((_: Institution) => ({
  /** The newest first. */
  remarks: [] as Remark[],
  lastId: 0,
  attachments: new Map<string, RemarkAttachment>()
}))

const remarksOn = (id: string, institution: Institution) =>
  stateOf(institution).remarks.flatMap(({ patient, row }) => (patient === id ? row : []))

const extensions: Record<string, string> = { 1: 'jpg', 2: 'amr' }

export default defineActions({
  'API_BingRenYW.svc': {
    GetBingRenBZList: ({ BingRenZYID }, { institution }) => remarksOn(BingRenZYID, institution),

    async UploadBingRenBZFJ(
      _,
      { hospital, institution, files: { fuJian }, extras: [kind, extension, length], address }
    ) {
      if (!fuJian || extensions[kind] !== extension || !/^\d+$/.test(length)) refuse('附件格式不正确')
      const file = new File([fuJian], `${crypto.randomUUID()}.${extension}`, { type: fuJian.type })
      const seconds = Number(length)
      const attachment = {
        LeiXing: Number(kind),
        WenJianLJ: address(await hospital.keep(file)),
        ShiChang: `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
      }
      stateOf(institution).attachments.set(attachment.WenJianLJ, attachment)
      return attachment
    },

    DeleteBingRenBZFJ({ ID }, { institution }) {
      if (!stateOf(institution).attachments.delete(ID)) refuse('未找到该附件')
    },

    SaveBingRenBZ({ BingRenZYID, BeiZhu, BeiZhuFJs }, { institution, now }) {
      if (!institution.inpatient(BingRenZYID)) refuse('未找到该患者')
      const state = stateOf(institution)
      const stored = ({ WenJianLJ }: RemarkAttachment) =>
        state.attachments.get(WenJianLJ) ?? refuse('附件尚未上传')
      const row = {
        BeiZhuFJs: BeiZhuFJs.map(stored),
        ID: String(++state.lastId),
        BeiZhuSJ: serverDate(now),
        BeiZhu
      }
      state.remarks.unshift({ patient: BingRenZYID, row })
    },

    DeleteBingRenBZ({ ID }, { institution }) {
      const state = stateOf(institution)
      const remark = state.remarks.find(({ row }) => row.ID === ID) ?? refuse('该备注已被删除')
      state.remarks = state.remarks.filter(one => one !== remark)
      return remarksOn(remark.patient, institution)
    }
  }
})

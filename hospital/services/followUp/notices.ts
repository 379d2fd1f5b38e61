import type { NoticeRecipient, PatientNoticeRow } from '../../../src/script/rows/followUp'
import { addDays, atHour, minuteText } from '../../dates'
import { memoizePair } from '../../memoize'
import { defineActions, refuse, type Context } from '../../service'
import { ensureOwnPatient, ownPatientsOf } from '../../world/alliance/ownPatients'
import type { Institution } from '../../world/institution'
import type { Staff } from '../../world/staff'

const noticeTexts = [
  '您的复查时间已到，请于本周内来院复诊，来前请先预约挂号。',
  '近日气温变化较大，请注意保暖，按时服药，如有不适及时就诊。',
  '下次复诊需要抽血，请当天早晨空腹前来。'
]

/** The newest first. */
const noticesSentBy = memoizePair((institution: Institution, sender: Staff) =>
  ownPatientsOf(institution, sender)
    .slice(-24)
    .map(({ name, age, sex }, index): PatientNoticeRow => ({
      BingRenXM: name,
      BingRenNL: parseInt(age),
      BingRenXB: sex,
      ChuangJianSJ: minuteText(
        atHour(addDays(institution.worldStart, -1 - Math.floor(index / 2) * 3), 15, 30)
      ),
      TiXingNR: noticeTexts[Math.floor(index / 2) % noticeTexts.length]
    }))
)
const noticesOf = ({ institution, user }: Context) => noticesSentBy(institution, user)

export default defineActions({
  'API_YiDongZJ.svc': {
    GetTiXingList: ({ PageIndex, PageSize }, context) =>
      noticesOf(context).slice((PageIndex - 1) * PageSize, PageIndex * PageSize),

    SaveTiXing({ TiXingNR, HuanZheList }, context) {
      if (!TiXingNR || !HuanZheList?.length) refuse('通知内容和患者不能为空')
      const ChuangJianSJ = minuteText(context.now)
      for (const { BingRenXM, BingRenNL, BingRenXB } of HuanZheList as NoticeRecipient[])
        noticesOf(context).unshift({ BingRenXM, BingRenNL, BingRenXB, ChuangJianSJ, TiXingNR })
    },

    SendFuZhenTX({ BingRenID, ShouJiHao }, { institution, user }) {
      if (!ensureOwnPatient(institution, user, BingRenID)) refuse('未找到该患者')
      if (!ShouJiHao) refuse('该患者没有登记手机号')
    }
  }
})

import { asText, is } from '@/script/loose'
import type { ReferralCaseRow } from '@/script/rows/referral'

export const markerOf = ({ ZhenDuan }: ReferralCaseRow) => asText(ZhenDuan) || '（下转病历）'

export const isReviewed = ({ ShiFouSH }: ReferralCaseRow) => !!ShiFouSH && !is(String(ShiFouSH), 0)

/** Parameters of the referral form. It offers a review only if `ShiFouSH` is the text "null". */
export const formParams = (referral: ReferralCaseRow) => ({
  zhuanZhenLX: markerOf(referral) === '(上转病历)' ? 'up' : 'down',
  shequId: referral.HospitalID,
  shequName: referral.YiYuanMC,
  laiyuan: 'ShenHe',
  ShiFouSH: isReviewed(referral) ? String(referral.ShiFouSH) : 'null'
})

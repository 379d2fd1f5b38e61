import { asText, equals } from '@/script/serviceValue'
import type { ReferralCaseRow } from '@/script/rows/referral'

export const directionTextOf = ({ ZhenDuan }: ReferralCaseRow) => asText(ZhenDuan) || '（下转病历）'

export const isReviewed = ({ ShiFouSH }: ReferralCaseRow) => !!ShiFouSH && !equals(String(ShiFouSH), '', 0)

/** The ids of the same patient's other cases, because the form's request can't say which of them it means. */
export const otherCaseIdsOf = (referral: ReferralCaseRow, cases: ReferralCaseRow[]) =>
  cases
    .filter(({ ID, BingRenID }) => equals(BingRenID, referral.BingRenID) && !equals(ID, referral.ID))
    .map(({ ID }) => ID)

/** Parameters of the referral form. It offers a review only if `ShiFouSH` is the text "null". */
export const toFormParams = (referral: ReferralCaseRow) => ({
  zhuanZhenLX: equals(directionTextOf(referral), '(上转病历)') ? 'up' : 'down',
  shequId: referral.HospitalID,
  shequName: referral.YiYuanMC,
  laiyuan: 'ShenHe',
  ShiFouSH: isReviewed(referral) ? String(referral.ShiFouSH) : 'null'
})

import { unusedWindowName, openWindow } from '@/shell/windows'
import type { ReferralParams } from '../referral/parts/referral'

/** Opens the form that refers the current patient. */
export const openReferral = (pageParam: ReferralParams) =>
  openWindow({ name: unusedWindowName('ZhuanZhenSQD_win'), page: 'html/Patient/ZhuanZhenSQD_win', pageParam })

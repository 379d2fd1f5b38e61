import { freeName, openWindow } from '@/shell/windows'
import type { ReferralParams } from '../referral/parts/referral'

/** Opens the form that refers the current patient. */
export const openReferral = (pageParam: ReferralParams) =>
  openWindow({ name: freeName('ZhuanZhenSQD_win'), page: 'html/Patient/ZhuanZhenSQD_win', pageParam })

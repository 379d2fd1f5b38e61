import { isCommunityUser, session } from '@/script/session'

/** The community clinic that a booking is made for. */
export interface Community {
  SheQuID: string
  SheQuMC: string
}

/** What a booking form starts with: a hospital user has to choose anew on every form. */
export const ownCommunity = (): Community | undefined =>
  isCommunityUser() ? { SheQuID: session('SheQuID'), SheQuMC: session('SheQuMC') } : undefined

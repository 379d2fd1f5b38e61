import { isCommunityUser, session } from '@/script/session'

/** The community clinic that a booking is made for. */
export interface Community {
  SheQuID: string
  SheQuMC: string
}

/** The community that a booking form starts with. A hospital user has to choose one on every form. */
export const ownCommunity = (): Community | undefined =>
  isCommunityUser() ? { SheQuID: session('SheQuID'), SheQuMC: session('SheQuMC') } : undefined

import type { ModuleTile } from '@/kit/modules/modules'
import type { doctorOffers } from './doctorOffers'
import type { ProfileCard } from './profileCard'

/** Whether the doctor now offers this service to patients, under its `saveField` in `doctorOffers`. */
type OfferChange = { [saveField in (typeof doctorOffers)[number]['saveField']]?: 0 | 1 }

declare module '@/shell/events' {
  interface EventPayloads {
    /** Address of the new picture on the hospital's server. */
    changeTXImg: { pic: string }
    refreshDoctorInfo: { yongHuGRXX: ProfileCard }

    changeZaiXianWZBZ: OfferChange
    changeTuWenZXBZ: OfferChange
    changeFuZhenPYBZ: OfferChange
    changeJiaHaoSQBZ: OfferChange

    // The choice of modules for the home page
    AddDeskTop: { item: Pick<ModuleTile, 'name' | 'icon' | 'code'> }
    /** Codes of the modules that are still chosen. */
    RemoveDeskTop: { selected: string[] }
  }
}

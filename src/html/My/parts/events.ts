import type { ModuleTile } from '@/kit/modules/modules'
import type { consultations } from './consultations'
import type { ProfileCard } from './profileCard'

/** Whether the doctor now offers this service to patients, under its `flag` in `consultations`. */
type ConsultationChange = { [flag in (typeof consultations)[number]['flag']]?: 0 | 1 }

declare module '@/shell/events' {
  interface Events {
    /** Address of the new picture on the hospital's server. */
    changeTXImg: { pic: string }
    refreshDoctorInfo: { yongHuGRXX: ProfileCard }

    changeZaiXianWZBZ: ConsultationChange
    changeTuWenZXBZ: ConsultationChange
    changeFuZhenPYBZ: ConsultationChange
    changeJiaHaoSQBZ: ConsultationChange

    // The choice of modules for the home page
    AddDeskTop: { item: Pick<ModuleTile, 'name' | 'icon' | 'code'> }
    /** Codes of the modules that are still chosen. */
    RemoveDeskTop: { selected: string[] }
  }
}

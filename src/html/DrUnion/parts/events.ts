import type { ServiceValue } from '@/script/serviceValue'
import type { FullDayEvents } from '../NewJC/booking/parts/slots'
import type { ReviewCount } from '../NewZY/review/parts/variants'

declare module '@/shell/events' {
  interface EventPayloads extends FullDayEvents {
    // The registry
    updatePatient: undefined
    chooseSFZ: undefined
    listenZhenDuanPYM: { inputString: string }

    // Registrations
    listenkeShiMc: { inputString: string }
    updateYuYueGhList: undefined
    updateBingRenMZJL: undefined

    // Exams
    updateBingRenJCJL: undefined
    updateJianChaBw: undefined
    updateJianChaXm: undefined
    updateJianChaXmFx: undefined
    goAddDbwWin: undefined
    backOpenJianChaXm: undefined
    goAddBwWin: undefined
    AddBwEvent: { str: 'addXm' }
    /** Asks whether another exam of this body part may be chosen. `chooseJcBw` answers. */
    JcCheckBw: { bwId: ServiceValue }
    chooseJcBw: { doWhat: 'yes' | 'no' }
    listenJianChaXMMC: { inputString: string }
    listenJianChaXMFXMC: { inputString: string }

    // Admissions and referrals
    updateYuYueZyList: undefined
    updateBingRenZYJL: undefined
    /** The user has tapped 保存 above a case record. `hostWindow` sends it. */
    '../NewZY/AddBingLiEvent': { mess: string }
    SearchInHospitalTransfer: { keywords: string }
    SearchInHospitalCheck: { keywords: string }
    UpdateInHospitalCkeckNum: ReviewCount
    SearchInHospitalRecieve: { keywords: string }
    UpdateInHospitalRecieveNum: ReviewCount
    showSearchXiaZhuanBL: { key: string }

    // Statistics
    updateZhuanZhenList: undefined
  }
}

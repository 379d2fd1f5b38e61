import type { CampusChoice } from '@/kit/pickers/campus'
import type { Department } from '@/kit/pickers/departments'
import type { CaseNoteCategory } from '@/script/rows/notes'
import type { ConsultationCounts } from '../consultations/parts/consultations'
import type { OrderTerm, OrderFilter } from '../orders/parts/orderFilter'
import type { PatientCounts } from '../ward/parts/countLineTexts'

declare module '@/shell/events' {
  interface EventPayloads {
    // The lists of patients
    changePatientFrame: { type: string }
    ZhuYuanBRyq: CampusChoice
    ChuYuanBRyq: CampusChoice
    SearchZhuYuanBR: { keywords: string }
    SearchMenZhenBR: { keywords: string }
    SearchChuYuanBRCX: { keywords: string }
    /** Empty while nothing is counted. The list of discharged patients sends only `Num` and `whose`. */
    SetInPatientNum: Partial<PatientCounts>
    /** Patients of the whole hospital. */
    SetAllInPatientNum: { Num: number }
    /** Patients on haemodialysis. */
    SetXTInPatientNum: { Num: number }
    /** `jinRiNum`: how many were admitted today. */
    SetZongRenShu: { Num: number; jinRiNum: number }
    SetShouQuanBRNum: { num?: number }

    // Operations
    ShouSuBRyq: CampusChoice
    /** The code of the chosen day. */
    sendShouShuSJDLX: { ShiJianDLX: string | number }
    sendGLShouShuSJDLX: { ShiJianDLX: string | number }
    sendGLShouShuKeShiID: { keShiID: Department['KeShiID'] }
    /** The rows of the day with this code are being requested. */
    operationsAsked: { code: string | number }
    SearchMingRiSSBR: { keywords: string }
    SetMingRiSSBRNum: { num?: number }

    // Consultations
    /** "1": urgent ones. */
    sendHuiZhen: { ShiJianDLX: '0' | '1' }
    /** The code of the chosen state. */
    sendHuiZhenBR: { ShiJianDLX: string }
    SetHuiZhenBRNum: Partial<ConsultationCounts>

    // A patient's record
    /** 1: the patient's summary has opened, 0: it has closed. */
    openPatientInfo: { type: 0 | 1 }
    closePatientInfo: undefined
    resetFilter: undefined
    changeTimeFilter: { type: OrderTerm }
    changeTypeFilter: OrderFilter
    refreshBingRenBZ: Record<string, never>

    // Case notes
    RefreshBingLiList: Record<string, never>
    /** The user has tapped 完成 above a case note. `hostWindow` sends it. */
    '../Patient/AddBingLi_frmEvent': { mess: string }
    SelectBingLiLX: CaseNoteCategory & { editor?: string }
    /** `key` is the markup to add to the note. */
    AppendBingLiNR: { key: string; editor?: string }
  }
}

import type { OrderChange } from '@/kit/orders/record'
import type { Loose } from '@/script/loose'
import type { Appointment } from '@/script/rows/clinic'
import type { DiagnosisChange } from '../diagnoses/parts/entries'
import type { PrescriptionChange } from '../prescriptions/parts/changes'
import type { DrugAnswer } from '../prescriptions/parts/drugChoice'
import type { OrderRequest } from '../visit/parts/useOrderRequests'
import type { Children, SubjectiveChange } from '../visitNotes/parts/subjective'

/** Events between the pages of a visit. */
declare module '@/shell/events' {
  interface Events {
    S_changeMess: SubjectiveChange | undefined
    O_changeMess: { name: string; mess: string }
    A_changeMess: DiagnosisChange
    P_changeMess: { name: string; mess: string }
    M_changeMess: PrescriptionChange
    E_changeMess: OrderChange | undefined
    M_YaoPingMess: DrugAnswer
    ydzj_bottomDialog_chooseMess: { name: string; mess?: Loose }
    ydzj_S_changeZNQK: Children | undefined
    ydzj_MessMain_kaidan: OrderRequest
    /** An appointment's new state. The queues show it at once, because their next load may be late or fail. */
    appointmentChanged: Appointment
    ydzj_MessMain_changeF: { index: number }
    ydzj_MessMain_isLoadFrame: { status: boolean; type: string }
  }
}

import type { ServiceValue } from '@/script/serviceValue'
import type { Appointment, ClinicDepartment, ClinicSettings } from '@/script/rows/clinic'
import type { TreatmentItem } from '@/script/rows/ordering'
import type { DiagnosisChange } from '../diagnoses/parts/entries'
import type { PrescriptionChange } from '../prescriptions/parts/changes'
import type { DrugAnswer } from '../prescriptions/parts/drugChoice'
import type { CopyRequest } from '../visit/parts/useCopy'
import type { OrderRequest } from '../visit/parts/useOrderRequests'
import type { ChildCounts, SubjectiveChange } from '../visitNotes/parts/subjective'

declare module '@/shell/events' {
  interface EventPayloads {
    // The queues
    /** An appointment's new state. The queues show it at once, because their next load may be late or fail. */
    appointmentChanged: Appointment
    update_WLBRList: undefined
    update_BingRenType: { type: number }
    changeIndexTitle: { type: string }

    // The report that a patient writes before the visit
    saveJieZhen: undefined
    updateJieZhen: undefined

    // The visit
    ydzj_MessMain_changeF: { index: number }
    ydzj_MessMain_kaidan: OrderRequest
    ydzj_MessMain_FuZhi: CopyRequest
    ydzj_MessMain_wanchengJZ: undefined
    HuanZheZS: undefined
    JiuZhenJL: undefined
    S_changeMess: SubjectiveChange | undefined
    O_changeMess: { name: string; mess: string }
    A_changeMess: DiagnosisChange
    P_changeMess: { name: string; mess: string }
    M_changeMess: PrescriptionChange
    M_YaoPingMess: DrugAnswer
    addChuFang: { json: { id: ServiceValue; name: ServiceValue } }
    ydzj_bottomDialog_chooseMess: { name: string; mess?: ServiceValue }
    ydzj_S_changeZNQK: ChildCounts | undefined

    // Searches in its catalogues
    selectZhenDuan: { str: string }
    zd_focusInput: undefined
    selectYaoPing: { str: string }
    yp_focusInput: undefined
    selectZhiLiaoXM: { str: string }

    // Treatments
    ydzj_zhiliao_updateChoosed:
      | { name: 'add' | 'delete' | 'update'; index?: number; mess: TreatmentItem }
      | { name: 'taocan'; index: ''; mess: TreatmentItem[] }
    ydzj_E_ZhiLiaoXMStyle: { index: number; mess: TreatmentItem }
    E_zhiliao_zxksupdate: { name?: string; mess: ClinicDepartment }

    // The doctor's settings
    ydzj_SheZhiBJ: undefined
    addGongGao: undefined
    ydzj_shezhi_keshi: { name?: string; mess: ClinicDepartment }
    ydzj_shezhi_qianming: { json: ClinicSettings }
    /** The announcements have changed. `ggName` is a new one. */
    ydzj_shezhi_UpdateGG: { ggName: string } | undefined
  }
}

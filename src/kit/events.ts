import type { ServiceValue } from '@/script/serviceValue'
import type { ChosenWardOrDepartment } from '@/script/rows/admission'
import type { LabCategory, LabItem } from '@/script/rows/ordering'
import type { AlliancePatient } from './alliance/patient'
import type { PatientFilter } from './alliance/patientFilter'
import type { LabReportParams } from './lab/labReport'
import type { OrderChange } from './orders/record'
import type { DateRange } from './pickers/dateRange'
import type { Department } from './pickers/departments'
import type { Section } from './visit/visitSections'
import type { QueryType } from './ward/queryTypes'

declare module '@/shell/events' {
  interface EventPayloads {
    /** A push has opened a window that was open already. */
    reopened: { window: string }
    /** Path of the clipped picture. */
    postHead: { picurl: string }
    closeCurrent: undefined
    showSeacherSheQu: { key: string }

    changeTime: DateRange
    changeKeShi: Department
    /** Another department or care group was chosen, or a patient has joined or left the glucose ward. */
    changeSection: Record<string, never> | undefined
    changeFilterTypeTitle: { type: QueryType }
    changeCareLevel: { type: string }

    updateJianYanInfo: LabReportParams & { index: number }
    updateJianYanTitle: Pick<LabReportParams, 'jianYanMc'> & { index: number }

    RefreshHuiZhenXX: undefined
    getSaveUpadatePatient: undefined
    correctAlliancePatient: Record<keyof AlliancePatient, ServiceValue>
    SearchUnionPatient: PatientFilter
    updateBingRenLSJL: undefined
    chooseZhenDuan: { zhenDuanMC: string }
    chooseBingQu: ChosenWardOrDepartment
    chooseKeShi: ChosenWardOrDepartment
    showSeacherBingqu: { key: string }
    showSeacherKeShi: { key: string }

    update_MZBRType: { type: string }
    update_WLBRType: { type: string }
    updateJieZhenZT: undefined
    ydzj_goSheZhi: undefined
    ydzj_goAddJieZhen: undefined

    ydzj_S_refresh: undefined
    ydzj_O_refresh: undefined
    ydzj_A_refresh: undefined
    ydzj_P_refresh: undefined
    ydzj_M_refresh: undefined
    ydzj_E_refresh: undefined
    /** The frame of a section has loaded. */
    ydzj_MessMain_isLoadFrame: { status: true; type: Section }
    E_changeMess: OrderChange | undefined
    E_addJianChaD: undefined
    ydzj_updateJianChaXMQR: undefined
    ydzj_updateJianChaXMQRBSSM: { mess: string }
    selectJianYanXM: { str: string }
    jy_focusInput: undefined
    ydzj_jianyan_addflxm:
      { name: 'add'; index: number; xmJson?: LabItem } | { name: 'select'; index: number; xmJson: LabItem }
    ydzj_jianyan_deleteChoosed: { name: 'delete'; index: number; mess: LabItem }
    ydzj_jianyan_changeChoosed: { mess: LabItem }
    ydzj_jianyan_updateChild: { mess: LabCategory }
    ydzj_jianyan_updateChooseJson: { data: LabItem[]; index: number }
  }
}

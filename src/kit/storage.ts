import type { ServiceValue } from '@/script/serviceValue'
import type { Appointment, ClinicSettings } from '@/script/rows/clinic'
import type { ModuleRecord } from '@/script/rows/home'
import type { ExamCatalogueItem, ExamTypeRow, LabItem, TreatmentItem } from '@/script/rows/ordering'
import type { ClinicVisitRecord } from '@/script/rows/visit'
import type { AlliancePatient } from './alliance/patient'
import type { Draft } from './form/keepDraft'
import type { Patient } from './patientContext'
import type { Department } from './pickers/departments'
import type { QueryType } from './ward/queryTypes'

/** Storage keys of the department chosen last in each list. Each ends with the number of a campus. */
export type DepartmentIds = Record<`${DepartmentIdKeyPrefix}${1 | 2}`, Department['KeShiID']>
export type DepartmentNames = Record<`${DepartmentNameKeyPrefix}${1 | 2}`, Department['KeShiMC']>
export type DepartmentIdKeyPrefix =
  | 'lanXiZhuYuanBRDangQianKsId'
  | 'lanXiChuYuanBRDangQianKsId'
  | 'weiJiZhiJYKeShiID'
  | 'weiJiZhiJCKeShiID'
  | 'weiZhongBRJJBKeShiID'
  | 'mingRiSSBRKSID'
export type DepartmentNameKeyPrefix =
  | 'lanXiZhuYuanBRDangQianKsMC'
  | 'lanXiChuYuanBRDangQianKsMC'
  | 'weiJiZhiJYKeShiMC'
  | 'weiJiZhiJCKeShiMC'
  | 'weiZhongBRJJBKeShiMC'
  | 'mingRiSSBRKSMC'

declare module '@/shell/storage' {
  interface StoredValues
    extends Patient, Record<keyof AlliancePatient, ServiceValue>, DepartmentIds, DepartmentNames {
    [draft: `typed ${string}`]: Draft
    vue_model_header_height: number
    /** The modules for the user's post, including disabled ones. */
    modulelist: ModuleRecord[]
    /** Codes of the marked modules, as JSON text. */
    tipModules: string
    /** Unsent texts of chats, by conversation. */
    drafts: Record<string, string | undefined>
    /** Id of the record with a new mail's pictures. */
    YouJianFJID: ServiceValue

    lanXiZhuYuanBRYuanQu: number
    lanXiChuYuanBRYuanQu: number
    dangQianKsId: Department['KeShiID']
    dangQianKsMC: Department['KeShiMC']
    /** The same name as `dangQianKsMC`, for the referral to a community clinic. */
    dangQianKsMc: Department['KeShiMC']
    dangQianCXLX: QueryType
    careLevel: string
    ZhenLiaoXZMC: string

    /** What a tap on a patient of the registry starts, see `EnterType` in `alliance/flow.ts`. */
    EnterType: number
    TargetHospitalID: string
    TargetHospitalName: string
    住院标志: ServiceValue

    CF_ZiShu: Appointment
    ydzj_SheZhi: ClinicSettings
    ydzj_wl_choosetype: string

    YDZJ_S: ClinicVisitRecord['S'] | ''
    YDZJ_O: ClinicVisitRecord['O'] | ''
    YDZJ_A: ClinicVisitRecord['A'] | ''
    YDZJ_P: ClinicVisitRecord['P'] | ''
    YDZJ_M: ClinicVisitRecord['M'] | ''
    YDZJ_E: ClinicVisitRecord['E'] | ''

    ydzj_jianyan_choosed: LabItem[] | ''
    ydzj_zhiliao_choosed: TreatmentItem[] | ''
    ydzj_jianchalx: ExamTypeRow
    ydzj_e_jianchaxm: ExamCatalogueItem | ''
    ydzj_e_jianchabw: ServiceValue[] | ''
    ydzj_e_jianchafx: ServiceValue[] | ''
  }
}

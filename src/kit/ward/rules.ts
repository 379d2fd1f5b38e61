import { valueByHospital } from '@/script/parameters'

/** How hospitals differ in their lists of inpatients. */
export interface WardRules {
  /** Patients can be chosen by care group instead of the user's own group. */
  hasCareGroups?: boolean
  /** Query types offered beside the usual ones. */
  extraQueryTypes?: number[]
  /** Heading over the departments to choose from. */
  departmentsTitle?: string
  /** What stands beside a patient's name. With 'ward and doctor', the ward stands over the bed. */
  textBesideName?: 'doctor' | 'ward and doctor' | 'ward name'
  /** Lines and tags for infections, pathways and the diagnosis. */
  showsClinicalDetails?: boolean
  /** The count line shows beds, patients, and patients in beds marked with Y. */
  countsBeds?: boolean
  countsDialysis?: boolean
  countsAdmissions?: boolean
  /** In the list of all patients the last row holds counts by care level. */
  hasCountsRow?: boolean
  /** Department whose newborns are recognised by their names and left out of the count. */
  maternityDepartmentId?: string
  marksPregnant?: boolean
  marksTransfers?: boolean
  /** The tag 一级 is as red as 特级. */
  showsFirstLevelInRed?: boolean
}

const rulesByHospital: Record<string, WardRules> = {
  '0003': { extraQueryTypes: [10], departmentsTitle: '全部病区', textBesideName: 'ward name' },
  '0004': { textBesideName: 'ward and doctor' },
  '0009': { textBesideName: 'doctor', showsClinicalDetails: true, countsBeds: true },
  '1021': { extraQueryTypes: [5], countsAdmissions: true, showsFirstLevelInRed: true },
  '2008': { marksPregnant: true },
  '2039': { hasCareGroups: true },
  '3020': { marksTransfers: true },
  '5001': { countsDialysis: true },
  '6001': { maternityDepartmentId: '10050402' },
  '8002': { extraQueryTypes: [11], hasCountsRow: true }
}

export const wardRules = () => valueByHospital(rulesByHospital, {} as WardRules)

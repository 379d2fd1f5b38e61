import { byHospital } from '@/script/parameters'

/** How hospitals differ in their lists of inpatients. */
export interface WardRules {
  /** Patients can be chosen by care group instead of the user's own group. */
  hasCareGroups?: boolean
  /** Query types offered beside the usual ones. */
  offers?: number[]
  /** Heading over the departments to choose from. */
  departmentsTitle?: string
  /** What stands beside a patient's bed. */
  beside?: 'doctor' | 'ward and doctor' | 'ward name'
  /** Lines and tags for infections, pathways and the diagnosis. */
  isDetailed?: boolean
  /** The count line shows beds, patients, and patients in beds marked with Y. */
  countsBeds?: boolean
  countsDialysis?: boolean
  countsAdmissions?: boolean
  /** In the list of all patients the last row holds counts by care level. */
  hasCountRecord?: boolean
  /** Department whose newborns are recognised by their names and left out of the count. */
  maternity?: string
  marksPregnant?: boolean
  marksTransfers?: boolean
  /** The tag 一级 is as red as 特级. */
  hasRedFirstLevel?: boolean
}

const rules: Record<string, WardRules> = {
  '0003': { offers: [10], departmentsTitle: '全部病区', beside: 'ward name' },
  '0004': { beside: 'ward and doctor' },
  '0009': { beside: 'doctor', isDetailed: true, countsBeds: true },
  '1021': { offers: [5], countsAdmissions: true, hasRedFirstLevel: true },
  '2008': { marksPregnant: true },
  '2039': { hasCareGroups: true },
  '3020': { marksTransfers: true },
  '5001': { countsDialysis: true },
  '6001': { maternity: '10050402' },
  '8002': { offers: [11], hasCountRecord: true }
}

export const wardRules = () => byHospital(rules, {} as WardRules)

import { asText, type ServiceValue } from '@/script/serviceValue'
import type { ReviewKind, AdmissionReviewRow } from '@/script/rows/admission'
import type { EventNameWith } from '@/shell/events'

/** How many applications have a status. */
export interface ReviewCount {
  type: ReviewKind
  count: ServiceValue
}

/** What differs between the review of applications and the reception of referrals, which share their pages. */
export interface ReviewOptions {
  /** Sent with every request. */
  LeiXing?: '2'
  searchEvent: EventNameWith<{ keywords: string }>
  countEvent: 'UpdateInHospitalCkeckNum' | 'UpdateInHospitalRecieveNum'
  groupName: string
  listFrame: string
  detailPage: string
  waitingTabTitle: string
  waitingTag: string
  institutionField: 'ShenQingSQ' | 'ShenQingYY'
  institutionLabel: string
  doctorLabel: string
  dateLabel: string
  heading: string
  /** If true, the user types the department and must enter a bed. If false, the user chooses the department. */
  isReception: boolean
}

export const applicationReview: ReviewOptions = {
  searchEvent: 'SearchInHospitalCheck',
  countEvent: 'UpdateInHospitalCkeckNum',
  groupName: 'InHospitalCheck_Group',
  listFrame: 'InHospitalCheckList_frm',
  detailPage: 'html/DrUnion/NewZY/InHospitalCheckInfo_win',
  waitingTabTitle: '已预约',
  waitingTag: '预约',
  institutionField: 'ShenQingSQ',
  institutionLabel: '社区',
  doctorLabel: '社区医生',
  dateLabel: '预约住院时间：',
  heading: '住院申请信息',
  isReception: false
}

export const referralReception: ReviewOptions = {
  LeiXing: '2',
  searchEvent: 'SearchInHospitalRecieve',
  countEvent: 'UpdateInHospitalRecieveNum',
  groupName: 'InHospitalRecieve_Group',
  listFrame: 'InHospitalRecieveList_frm',
  detailPage: 'html/DrUnion/NewZY/InHospitalRecieveInfo_win',
  waitingTabTitle: '待确认',
  waitingTag: '申请',
  institutionField: 'ShenQingYY',
  institutionLabel: '申请机构',
  doctorLabel: '申请医生',
  dateLabel: '预约转诊时间：',
  heading: '转诊申请信息',
  isReception: true
}

/** If no department was chosen, older phones send the field's placeholder. */
export const departmentOf = ({ RuYuanKS, RuYuanKSID }: AdmissionReviewRow) =>
  RuYuanKS === '选择科室' && !RuYuanKSID ? '' : asText(RuYuanKS)

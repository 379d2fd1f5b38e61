import { asText, type Loose } from '@/script/loose'
import type { ReviewKind, ReviewRow } from '@/script/rows/admission'
import type { EventWith } from '@/shell/events'

/** How many applications of a kind there are. */
export interface ReviewCount {
  type: ReviewKind
  count: Loose
}

/** What differs between the review of applications and the reception of referrals, which share their pages. */
export interface Family {
  /** Sent with every request. */
  LeiXing?: '2'
  searchEvent: EventWith<{ keywords: string }>
  countEvent: 'UpdateInHospitalCkeckNum' | 'UpdateInHospitalRecieveNum'
  group: string
  list: string
  detail: string
  waitingTab: string
  waitingMark: string
  institution: 'ShenQingSQ' | 'ShenQingYY'
  institutionLabel: string
  doctorLabel: string
  dateLabel: string
  heading: string
  /** If true, the user types the department and must enter a bed. If false, the user chooses the department. */
  isReception: boolean
}

export const review: Family = {
  searchEvent: 'SearchInHospitalCheck',
  countEvent: 'UpdateInHospitalCkeckNum',
  group: 'InHospitalCheck_Group',
  list: 'InHospitalCheckList_frm',
  detail: 'html/DrUnion/NewZY/InHospitalCheckInfo_win',
  waitingTab: '已预约',
  waitingMark: '预约',
  institution: 'ShenQingSQ',
  institutionLabel: '社区',
  doctorLabel: '社区医生',
  dateLabel: '预约住院时间：',
  heading: '住院申请信息',
  isReception: false
}

export const reception: Family = {
  LeiXing: '2',
  searchEvent: 'SearchInHospitalRecieve',
  countEvent: 'UpdateInHospitalRecieveNum',
  group: 'InHospitalRecieve_Group',
  list: 'InHospitalRecieveList_frm',
  detail: 'html/DrUnion/NewZY/InHospitalRecieveInfo_win',
  waitingTab: '待确认',
  waitingMark: '申请',
  institution: 'ShenQingYY',
  institutionLabel: '申请机构',
  doctorLabel: '申请医生',
  dateLabel: '预约转诊时间：',
  heading: '转诊申请信息',
  isReception: true
}

/** If no department was chosen, older phones send the field's placeholder. */
export const departmentOf = ({ RuYuanKS, RuYuanKSID }: ReviewRow) =>
  RuYuanKS === '选择科室' && !RuYuanKSID ? '' : asText(RuYuanKS)

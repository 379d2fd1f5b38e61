/** What the window of a lab report passes to its frame, at the start and with every step. */
export interface LabReportParams {
  /** Empty if the report names nobody. */
  patientId?: string
  yangBenId?: string
  requestTime?: string
  receiveTime?: string
  jianYanMc?: string
  beiZhu?: string
  shenHeYJ?: string
  yangBenLX?: string
  /** Position among the reports of the window. */
  index?: number
  hid?: string
  /** The patient's name, for a frame that doesn't know it. */
  whose?: string
}

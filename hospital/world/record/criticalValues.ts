import type { Inpatient } from '../inpatient'
import { labReports, labResults, type LabReport, type LabResult } from './labs'
import { DAY } from './stay'

export interface CriticalValue {
  patient: Inpatient
  report: LabReport
  result: LabResult
}

/** The critical lab results of these patients in the last days, the newest first. */
export function criticalValues(patients: Inpatient[], now: Date, days = 2): CriticalValue[] {
  const since = now.getTime() - days * DAY
  return patients
    .flatMap(patient =>
      labReports(patient, now)
        .filter(({ received }) => received.getTime() > since)
        .flatMap(report =>
          labResults(patient, report)
            .filter(({ isCritical }) => isCritical)
            .map(result => ({ patient, report, result }))
        )
    )
    .sort((a, b) => b.report.received.getTime() - a.report.received.getTime())
}

import type { Patient } from '../patient'
import { labReportsOf, labResultsOf, type LabReport, type LabResult } from './labs'
import { DAY_IN_MS } from './stay'

export interface CriticalValue {
  patient: Patient
  report: LabReport
  result: LabResult
}

/** The critical lab results of these patients in the last days, the newest first. */
export function criticalValuesOf(patients: Patient[], now: Date, maxDaysAgo = 2): CriticalValue[] {
  const earliestTime = now.getTime() - maxDaysAgo * DAY_IN_MS
  return patients
    .flatMap(patient =>
      labReportsOf(patient, now)
        .filter(({ reportedAt }) => reportedAt.getTime() > earliestTime)
        .flatMap(report =>
          labResultsOf(patient, report)
            .filter(({ isCritical }) => isCritical)
            .map(result => ({ patient, report, result }))
        )
    )
    .sort((a, b) => b.report.reportedAt.getTime() - a.report.reportedAt.getTime())
}

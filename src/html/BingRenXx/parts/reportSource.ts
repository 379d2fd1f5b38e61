import { usePatient } from '@/kit/patientContext'
import { nameWithMotherNote } from '@/kit/record/nameAndBed'
import { asText, type ServiceValue } from '@/script/serviceValue'
import { usePage } from '@/shell/page'

interface ReportSourceParams {
  type?: string
  JiuZhenKH?: ServiceValue
  whose?: string
}

/** Whose reports a list shows: those of an outpatient, by the card number, or those of the inpatient. */
export function useReportSource() {
  const { type: openedFrom, JiuZhenKH, whose: patientLabel = '' } = usePage<ReportSourceParams>().pageParam
  if (openedFrom === 'ydzj') return { isOutpatient: true, idOrCardNumber: asText(JiuZhenKH), patientLabel }
  const patient = usePatient()
  return { isOutpatient: false, idOrCardNumber: patient.病人ID, patientLabel: nameWithMotherNote(patient) }
}

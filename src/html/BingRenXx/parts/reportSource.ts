import { usePatient } from '@/kit/patientContext'
import { nameByAdmission } from '@/kit/record/nameAndBed'
import { asText, type Loose } from '@/script/loose'
import { usePage } from '@/shell/page'

interface Source {
  type?: string
  JiuZhenKH?: Loose
  whose?: string
}

/** Whose reports a list shows: those of an outpatient, by the card number, or those of the inpatient. */
export function useReportSource() {
  const { type, JiuZhenKH, whose = '' } = usePage<Source>().pageParam
  if (type === 'ydzj') return { isClinic: true, id: asText(JiuZhenKH), whose }
  const patient = usePatient()
  return { isClinic: false, id: patient.病人ID, whose: nameByAdmission(patient) }
}

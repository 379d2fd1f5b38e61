import { usePatient } from '@/kit/patientContext'
import { asText, type Loose } from '@/script/loose'
import { usePage } from '@/shell/page'

/** Whose reports a list shows: those of a card of the clinic, or else the inpatient's. */
export function useReportSource() {
  const { type, JiuZhenKH } = usePage<{ type?: string; JiuZhenKH?: Loose }>().pageParam
  return type === 'ydzj'
    ? { isClinic: true, id: asText(JiuZhenKH) }
    : { isClinic: false, id: usePatient().病人ID }
}

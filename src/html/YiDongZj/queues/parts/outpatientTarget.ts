import { asNumber } from '@/script/loose'
import { atHospital, parameter } from '@/script/parameters'

/** What a tap on an outpatient opens, if anything. At some hospitals, a booking has no record to open yet. */
export function outpatientTarget(isBooked: boolean): 'visitRecord' | 'registry' | undefined {
  const mode = asNumber(parameter('云门诊'))
  if (mode === 1 && !isBooked) return 'visitRecord'
  if (mode === 2 && !(isBooked && atHospital('7002'))) return 'registry'
}

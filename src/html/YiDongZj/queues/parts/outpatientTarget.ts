import { asNumber } from '@/script/loose'
import { atHospital, parameter } from '@/script/parameters'

/** Where the row of an outpatient leads; nowhere for a booking that has no record yet. */
export function outpatientTarget(isBooked: boolean): 'visitRecord' | 'registry' | undefined {
  const mode = asNumber(parameter('云门诊'))
  if (mode === 1 && !isBooked) return 'visitRecord'
  if (mode === 2 && !(isBooked && atHospital('7002'))) return 'registry'
}

import { asNumber } from '@/script/serviceValue'
import { isAtHospital, hospitalParameter } from '@/script/parameters'

/** What a tap on an outpatient opens, if anything. At some hospitals, a booking has no record to open yet. */
export function findOutpatientTarget(isBooked: boolean): 'visitRecord' | 'allianceRecord' | undefined {
  const cloudClinicMode = asNumber(hospitalParameter('云门诊'))
  if (cloudClinicMode === 1 && !isBooked) return 'visitRecord'
  if (cloudClinicMode === 2 && !(isBooked && isAtHospital('7002'))) return 'allianceRecord'
}

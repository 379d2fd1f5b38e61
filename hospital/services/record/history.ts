import type { Admission } from '../../../src/script/rows/record'
import { timeText } from '../../dates'
import { defineActions } from '../../service'
import { staysOf } from '../../world/lists/discharged'
import { daysInHospital, recordFields } from '../../world/lists/rows'
import { earlierStaysOf } from '../../world/record/earlierStays'

const slashed = (date?: Date) => (date ? timeText(date).replaceAll('-', '/') : '')

export default defineActions({
  'API_BingRenYW.svc': {
    /** Every stay of a person, the latest first. */
    GetZhuYuanBRLSList({ Empi }, { institution, now }): Admission[] {
      const patient = staysOf(institution).find(({ empi }) => empi === Empi)
      if (!patient) return []
      return [patient, ...(patient.discharged ? [] : earlierStaysOf(patient, institution))].map(stay => ({
        ...recordFields(stay, now),
        RuYuanRQ: slashed(stay.admitted),
        ChuYuanRQ: slashed(stay.discharged),
        ZhuYuanTS: daysInHospital(stay, now),
        ZhuZhiYS: stay.doctor.name
      }))
    }
  }
})

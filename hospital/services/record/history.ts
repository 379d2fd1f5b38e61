import type { StayRecord } from '../../../src/script/rows/record'
import { timeText } from '../../dates'
import { defineActions } from '../../service'
import { recentStaysOf } from '../../world/lists/discharged'
import { daysInHospital, recordFieldsOf } from '../../world/lists/rows'
import { earlierStaysOf } from '../../world/record/earlierStays'

const slashedTimeText = (date?: Date) => (date ? timeText(date).replaceAll('-', '/') : '')

export default defineActions({
  'API_BingRenYW.svc': {
    /** Every stay of a person, the latest first. */
    GetZhuYuanBRLSList({ Empi }, { institution, now }): StayRecord[] {
      const patient = recentStaysOf(institution).find(({ empi }) => empi === Empi)
      if (!patient) return []
      return [patient, ...(patient.dischargedAt ? [] : earlierStaysOf(patient, institution))].map(stay => ({
        ...recordFieldsOf(stay, now),
        RuYuanRQ: slashedTimeText(stay.admittedAt),
        ChuYuanRQ: slashedTimeText(stay.dischargedAt),
        ZhuYuanTS: daysInHospital(stay, now),
        ZhuZhiYS: stay.doctor.name
      }))
    }
  }
})

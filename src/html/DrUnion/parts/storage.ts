import type { AllianceServiceVolume } from '@/script/rows/allianceNews'
import type { ExamBookingContext } from '../NewJC/parts/examBooking'
import type { RegistrationChoices } from '../NewMZ/registration/parts/choices'

declare module '@/shell/storage' {
  interface StoredValues extends ExamBookingContext, RegistrationChoices {
    ZhenDuanKuCached: 1
    /** The figures of the chart 数据统计; null while they load. */
    ZhuanZhenList: AllianceServiceVolume[] | null

    /** Id of the case record to edit, or "read" for one that is only shown. */
    新建病历ID: string
    住院病人_ID: string
    住院病人_姓名: string
    住院病人_医院ID: string
    住院病人_医院名称: string

    /** 1 would mark the notices as new, but no page sets it. */
    xiTongXXRed: 0
    /** "1" would mark a tab of applications as new, but no page sets it. */
    ZY_NEW_0: '0'
    ZY_NEW_1: '0'
    ZY_NEW_2: '0'
  }
}

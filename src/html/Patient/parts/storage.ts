import type { Department } from '@/kit/pickers/departments'
import type { CareGroup } from '@/script/rows/ward'

declare module '@/shell/storage' {
  interface StoredValues {
    /** No page reads it. */
    NowPatientListFrame: string
    ZhenLiaoXZID: CareGroup['ZhenLiaoXZID']
    kangJunYaoWuKeShiID: Department['KeShiID']
    kangJunYaoWuKeShiMC: Department['KeShiMC']
    Keywords_MingRiSSBR: string

    ShouSuBRyq: number
    mingRiSSBRyq: number
    gongLiSSBRyq: number
    huiZhengBRyq: number
  }
}

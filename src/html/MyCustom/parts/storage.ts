import type { ServiceValue } from '@/script/serviceValue'
import type { MeetingRoom } from '@/script/rows/meetings'
import type { ModuleRight } from '../customModules/parts/businessTiles'

declare module '@/shell/storage' {
  interface StoredValues {
    /** No page writes it. */
    权限: ModuleRight[]

    // Campuses
    bingQuDTyq: number
    chuangWeiSYyq: number
    keShiCWDTyq: number
    '24hRuYuanBRyq': number
    mingRiCYBRyq: number
    siWangBRyq: number
    weiZhongBRyq: number
    weiZhongBRJJByq: number
    yuYueBRyq: number
    zaiYuan30YSBRyq: number

    Keywords_24hRuYuanBR: string

    // Days of the daily reports, with and without "-"
    KSBaoBiaoDQRQ: string
    KSBaoBiaoDQRQInt: string
    YZBaoBiaoDQRQ: string
    YZBaoBiaoDQRQInt: string

    // Periods of the daily reports
    KSBaoBiaoSJLX: number
    ReportYZMZGHRCSJD: number
    ReportYZMZSRFCSJD: number
    ReportYZMZYZBSJD: number
    ReportYZZYCRYSJD: number
    ReportYZZYSRFCSJD: number
    ReportYZZYSSQKSJD: number
    ReportYZZYYZBSJD: number

    // What the trends of the daily reports show
    ReportYZMZGHRCLX: string
    ReportYZMZSRFXLX: string
    ReportYZZYCRYFXLX: string
    ReportYZZYSRFXLX: string
    ReportYZZYSSQKLX: string

    // Meetings
    当前会议室ID: MeetingRoom['ID']
    当前会议室名称: MeetingRoom['MingCheng']
    新增会议日期: string
    新增会议会议室ID: ServiceValue
    编辑会议会议室ID: ServiceValue
  }
}

import { stateOf } from '@/kit/clinic/appointment'
import { hasDepartment, mustSign } from '@/kit/clinic/clinicSettings'
import { equals } from '@/script/serviceValue'
import { valueByHospital } from '@/script/parameters'
import type { Appointment, ClinicSettings } from '@/script/rows/clinic'
import type { StorageKeyOf } from '@/shell/storage'

/** How the two queues of the online clinic differ. */
export interface Queue {
  title: string
  frameName: string
  categoryStorageKey: StorageKeyOf<string>
  /** If absent, appointments of all kinds. */
  ZiXunFS?: number
  /** Loads the settings before every page of the list. */
  reloadsSettings: boolean
  canAddPatients: boolean
  selfReportPage: string
  /** Hospitals at which every row opens the self-report. */
  selfReportHospitals: Record<string, true>
}

export const onlineQueue: Queue = {
  title: '网络病人',
  frameName: 'ydzj_BingRenListWL',
  categoryStorageKey: 'ydzj_wl_choosetype',
  reloadsSettings: false,
  canAddPatients: false,
  selfReportPage: 'html/YiDongZj/ydzj_ZiShuContainer',
  selfReportHospitals: { '2016': true }
}

export const refillQueue: Queue = {
  title: '复诊配药',
  frameName: 'ydzj_BingRenListPY',
  categoryStorageKey: 'ydzj_wlpy_choosetype',
  ZiXunFS: 2,
  reloadsSettings: true,
  canAddPatients: true,
  selfReportPage: 'html/YiDongZj/ydzj_ZiShu_win',
  selfReportHospitals: {}
}

export const opensSelfReport = (queue: Queue, row: Appointment) =>
  valueByHospital(queue.selfReportHospitals, stateOf(row).openedPage === 'selfReport')

/** What the doctor has to set before a queue can be listed. */
export function missingSettingText(settings: ClinicSettings): string | undefined {
  if (!hasDepartment(settings)) return '未设置坐诊科室,请先前往设置'
  if (mustSign() && equals(settings.YiShengQMZT, ''))
    return '未设置医生签名,请先前往申请,待审核后下载证书和设置签名'
}

import { stateOf } from '@/kit/clinic/appointment'
import { hasDepartment, mustSign } from '@/kit/clinic/clinicSettings'
import { asText } from '@/script/loose'
import { byHospital } from '@/script/parameters'
import type { Appointment, ClinicSettings } from '@/script/rows/clinic'
import type { KeyOf } from '@/shell/storage'

/** How the two queues of the online clinic differ. */
export interface Queue {
  title: string
  frame: string
  categoryKey: KeyOf<string>
  /** If absent, appointments of all kinds. */
  ZiXunFS?: number
  /** Loads the settings before every page of the list. */
  asksSettings: boolean
  canAdd: boolean
  selfReport: string
  /** Hospitals at which every row opens the self-report. */
  onlySelfReports: Record<string, true>
}

export const onlineQueue: Queue = {
  title: '网络病人',
  frame: 'ydzj_BingRenListWL',
  categoryKey: 'ydzj_wl_choosetype',
  asksSettings: false,
  canAdd: false,
  selfReport: 'html/YiDongZj/ydzj_ZiShuContainer',
  onlySelfReports: { '2016': true }
}

export const repeatQueue: Queue = {
  title: '复诊配药',
  frame: 'ydzj_BingRenListPY',
  categoryKey: 'ydzj_wlpy_choosetype',
  ZiXunFS: 2,
  asksSettings: true,
  canAdd: true,
  selfReport: 'html/YiDongZj/ydzj_ZiShu_win',
  onlySelfReports: {}
}

export const opensSelfReport = (queue: Queue, row: Appointment) =>
  byHospital(queue.onlySelfReports, stateOf(row).opens === 'selfReport')

/** What the doctor has to set before a queue can be listed. */
export function missingSetting(settings: ClinicSettings): string | undefined {
  if (!hasDepartment(settings)) return '未设置坐诊科室,请先前往设置'
  if (mustSign() && !asText(settings.YiShengQMZT))
    return '未设置医生签名,请先前往申请,待审核后下载证书和设置签名'
}

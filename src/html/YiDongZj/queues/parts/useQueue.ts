import { withNews } from '@/kit/clinic/appointment'
import {
  clinicSettings,
  hasDepartment,
  openClinicSettings,
  useClinicSettings
} from '@/kit/clinic/clinicSettings'
import { useList } from '@/kit/list/useList'
import { asText } from '@/script/loose'
import { M_confirm } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'
import { missingSetting, type Queue } from './queues'

/** The appointments of a queue. They load when the doctor's settings are complete, and again when these change. */
export function useQueue({ ZiXunFS, asksSettings }: Queue) {
  const page = usePage()
  const { load } = useClinicSettings()
  const settingsState = () => asText(clinicSettings().KeShiID) + missingSetting(clinicSettings())
  /** The settings that the rows were requested with. Undefined while the settings are being checked. */
  let listedWith: string | undefined
  let mustCheckNext = true

  async function params(DangQianYe: number) {
    const isChecked = mustCheckNext
    mustCheckNext = true
    listedWith = undefined
    // Without a department the settings are loaded here: the page around the list may not have them yet.
    if (isChecked && (asksSettings || !hasDepartment()) && !(await load()) && !hasDepartment()) return false
    listedWith = settingsState()
    const missing = isChecked && missingSetting(clinicSettings())
    if (missing) {
      void M_confirm(missing).then(wants => wants && openClinicSettings())
      return null
    }
    return { YuYueKSID: clinicSettings().KeShiID ?? '', YuYueYSID: session('ZhiGongID'), ZiXunFS, DangQianYe }
  }

  const list = useList<Appointment>('GetYuYueJL', params, { pageSize: 0 })
  function reloadUnchecked() {
    mustCheckNext = false
    list.reload()
  }
  page.on('appointmentChanged', news => {
    if (list.rows.value) list.change(rows => rows.map(row => withNews(row, news)))
  })
  page.on('update_WLBRList', reloadUnchecked)
  page.on('updateJieZhenZT', () => {
    if (listedWith && listedWith !== settingsState() && !missingSetting(clinicSettings())) reloadUnchecked()
  })
  list.reload()
  return list
}

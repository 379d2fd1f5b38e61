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

/** The appointments of a queue. They are asked for once the doctor's settings are complete, and follow them. */
export function useQueue({ ZiXunFS, asksSettings }: Queue) {
  const page = usePage()
  const { load } = useClinicSettings()
  const situation = () => asText(clinicSettings().KeShiID) + missingSetting(clinicSettings())
  /** The situation that the rows were asked for in; absent while it is being found out. */
  let listedIn: string | undefined
  let checks = true

  async function params(DangQianYe: number) {
    const isChecked = checks
    checks = true
    listedIn = undefined
    // At the first start the page around the list is still fetching them.
    if (isChecked && (asksSettings || !hasDepartment()) && !(await load()) && !hasDepartment()) return false
    listedIn = situation()
    const missing = isChecked && missingSetting(clinicSettings())
    if (missing) {
      void M_confirm(missing).then(wants => wants && openClinicSettings())
      return null
    }
    return { YuYueKSID: clinicSettings().KeShiID ?? '', YuYueYSID: session('ZhiGongID'), ZiXunFS, DangQianYe }
  }

  const list = useList<Appointment>('GetYuYueJL', params, { pageSize: 0 })
  function reloadUnchecked() {
    checks = false
    list.reload()
  }
  page.on('appointmentChanged', news => {
    if (list.rows.value) list.change(rows => rows.map(row => withNews(row, news)))
  })
  page.on('update_WLBRList', reloadUnchecked)
  page.on('updateJieZhenZT', () => {
    if (listedIn && listedIn !== situation() && !missingSetting(clinicSettings())) reloadUnchecked()
  })
  list.reload()
  return list
}

import { withUpdate } from '@/kit/clinic/appointment'
import {
  clinicSettings,
  hasDepartment,
  openClinicSettings,
  useClinicSettings
} from '@/kit/clinic/clinicSettings'
import { useList } from '@/kit/list/useList'
import { asText } from '@/script/serviceValue'
import { M_confirm } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'
import { missingSettingText, type Queue } from './queues'

/** The appointments of a queue. They load when the doctor's settings are complete, and again when these change. */
export function useQueue({ ZiXunFS, reloadsSettings }: Queue) {
  const page = usePage()
  const { load: loadSettings } = useClinicSettings()
  const getSettingsKey = () => asText(clinicSettings().KeShiID) + missingSettingText(clinicSettings())
  /** The settings that the rows were requested with. Undefined while the settings are being checked. */
  let requestedSettingsKey: string | undefined
  let mustCheckSettings = true

  async function checkSettingsAndCreateParams(DangQianYe: number) {
    const checksSettings = mustCheckSettings
    mustCheckSettings = true
    requestedSettingsKey = undefined
    // Without a department the settings are loaded here: the page around the list may not have them yet.
    if (
      checksSettings &&
      (reloadsSettings || !hasDepartment()) &&
      !(await loadSettings()) &&
      !hasDepartment()
    )
      return false
    requestedSettingsKey = getSettingsKey()
    const missingText = checksSettings && missingSettingText(clinicSettings())
    if (missingText) {
      void M_confirm(missingText).then(isConfirmed => isConfirmed && openClinicSettings())
      return null
    }
    return { YuYueKSID: clinicSettings().KeShiID ?? '', YuYueYSID: session('ZhiGongID'), ZiXunFS, DangQianYe }
  }

  const list = useList<Appointment>('GetYuYueJL', checkSettingsAndCreateParams, { pageSize: 0 })
  function reloadWithoutCheck() {
    mustCheckSettings = false
    list.reload()
  }
  page.on('appointmentChanged', newState => {
    if (list.rows.value) list.changeRows(rows => rows.map(row => withUpdate(row, newState)))
  })
  page.on('update_WLBRList', reloadWithoutCheck)
  page.on('updateJieZhenZT', () => {
    if (
      requestedSettingsKey &&
      requestedSettingsKey !== getSettingsKey() &&
      !missingSettingText(clinicSettings())
    )
      reloadWithoutCheck()
  })
  list.reload()
  return list
}

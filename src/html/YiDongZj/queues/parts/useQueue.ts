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
  /** The settings that the rows were requested with. Undefined while these are being checked, or couldn't be loaded. */
  let requestedSettingsKey: string | undefined
  /** Set only while `reloadWithoutCheck` runs, because `list.reload` asks for the parameters at once. */
  let skipsCheck = false

  const createParams = (DangQianYe: number) => ({
    YuYueKSID: clinicSettings().KeShiID ?? '',
    YuYueYSID: session('ZhiGongID'),
    ZiXunFS,
    DangQianYe
  })

  async function checkSettingsAndCreateParams(DangQianYe: number) {
    if (skipsCheck) {
      requestedSettingsKey = getSettingsKey()
      return createParams(DangQianYe)
    }
    requestedSettingsKey = undefined
    // Without a department the settings are loaded here: the page around the list may not have them yet.
    const mustLoad = reloadsSettings || !hasDepartment()
    if (mustLoad && !(await loadSettings()) && !hasDepartment()) return false
    requestedSettingsKey = getSettingsKey()
    const missingText = missingSettingText(clinicSettings())
    if (!missingText) return createParams(DangQianYe)
    void M_confirm(missingText).then(isConfirmed => isConfirmed && openClinicSettings())
    return null
  }

  const list = useList<Appointment>('GetYuYueJL', checkSettingsAndCreateParams, { pageSize: 0 })
  function reloadWithoutCheck() {
    skipsCheck = true
    list.reload()
    skipsCheck = false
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

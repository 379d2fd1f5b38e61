import { is } from '@/script/loose'
import { M_alert } from '@/script/messages'
import { session } from '@/script/session'
import { init_GetYiShengZJQX } from '@/script/start/staffCaches'
import { send } from '@/shell/events'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'

/** Opens a page only for users with the right to the online clinic. Loads that right if it is still missing. */
const withClinicRight = (open: () => void) => async () => {
  if (!session('YDZJ_QX') && !(await init_GetYiShengZJQX())) return
  if (is(session('YDZJ_QX'), 1)) open()
  else M_alert('您还没有分配云门诊权限,如有需要 请联系信息科')
}
/** Reloads the page, because an open queue lacks the patient whom a push has just announced. */
const openClinic = (name: string, pageParam?: unknown) =>
  openWindow({ page: `html/YiDongZj/${name}`, pageParam, reload: true })

/** Opens online consultations. */
export const openYMZ = withClinicRight(() => {
  storage.set('ydzj_gowhere', '1')
  openClinic('ydzj_BingRenListWL_win')
  send('update_BingRenType', { type: 1 })
})

/** Opens consultations by text and picture. */
export const openTWZX = withClinicRight(() => openClinic('ydzj_LiaoTianLB_win'))

/** Opens repeat prescriptions. */
export const openFZPY = withClinicRight(() => openClinic('ydzj_BingRenListPY_win', { title: '复诊配药' }))

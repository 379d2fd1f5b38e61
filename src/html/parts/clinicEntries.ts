import { equals } from '@/script/serviceValue'
import { M_alert } from '@/script/messages'
import { session } from '@/script/session'
import { init_GetYiShengZJQX } from '@/script/start/staffCaches'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'

/** Opens a page only for users with the right to the online clinic. Loads that right if it is still missing. */
const withClinicRight = (openPage: () => void) => async () => {
  if (!session('YDZJ_QX') && !(await init_GetYiShengZJQX())) return
  if (equals(session('YDZJ_QX'), 1)) openPage()
  else M_alert('您还没有分配云门诊权限,如有需要 请联系信息科')
}
/** Reloads the page, because an open queue lacks the patient whom a push has just announced. */
const openClinicPage = (pageName: string, pageParam?: unknown) =>
  openWindow({ page: `html/YiDongZj/${pageName}`, pageParam, reload: true })

export const openYMZ = withClinicRight(() => {
  storage.set('ydzj_gowhere', '1')
  openClinicPage('ydzj_BingRenListWL_win')
  sendEvent('update_BingRenType', { type: 1 })
})

export const openTWZX = withClinicRight(() => openClinicPage('ydzj_LiaoTianLB_win'))

export const openFZPY = withClinicRight(() => openClinicPage('ydzj_BingRenListPY_win', { title: '复诊配药' }))

import { is } from '@/script/loose'
import { M_alert } from '@/script/messages'
import { session } from '@/script/session'
import { init_GetYiShengZJQX } from '@/script/start/staffCaches'
import { send } from '@/shell/events'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'

/** Opens a part of the cloud clinic, for those who may run it. What the start could not get is asked for again. */
const entry = (open: () => void) => async () => {
  if (!session('YDZJ_QX') && !(await init_GetYiShengZJQX())) return
  if (is(session('YDZJ_QX'), 1)) open()
  else M_alert('您还没有分配云门诊权限,如有需要 请联系信息科')
}
/** Afresh: a queue that is open already lacks the patient whom a push has just told of. */
const openClinic = (name: string, pageParam?: unknown) =>
  openWindow({ page: `html/YiDongZj/${name}`, pageParam, reload: true })

/** Online consultations. */
export const openYMZ = entry(() => {
  storage.set('ydzj_gowhere', '1')
  openClinic('ydzj_BingRenListWL_win')
  send('update_BingRenType', { type: 1 })
})

/** Consultations by text and picture. */
export const openTWZX = entry(() => openClinic('ydzj_LiaoTianLB_win'))

/** Repeat prescriptions. */
export const openFZPY = entry(() => openClinic('ydzj_BingRenListPY_win', { title: '复诊配药' }))
